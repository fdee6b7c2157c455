#pragma once
#include <cstddef>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

// Pointers in a record through which `const` goes on: whoever may only read the record may only read what they lead to.
namespace Dravo::Sim {

// To something that somebody else owns.
template <class T>
class Ref {
 public:
  Ref(T* what = nullptr) : to(what) {}
  Ref(Ref& other) = default;  // a copy from a const record would open what it leads to
  Ref(Ref&& other) = default;
  Ref& operator=(Ref& other) = default;
  Ref& operator=(Ref&& other) = default;

  operator T*() { return to; }
  operator const T*() const { return to; }
  T* operator->() { return to; }
  const T* operator->() const { return to; }
  T& operator*() { return *to; }
  const T& operator*() const { return *to; }

 private:
  T* to;
};

// To something of the record's own.
template <class T>
class Own : std::unique_ptr<T> {
 public:
  using Base = std::unique_ptr<T>;
  using Base::Base, Base::reset, Base::operator bool;
  Own() = default;
  Own(Base what) : Base(std::move(what)) {}

  T* get() { return Base::get(); }
  const T* get() const { return Base::get(); }
  T* operator->() { return get(); }
  const T* operator->() const { return get(); }
  T& operator*() { return *get(); }
  const T& operator*() const { return *get(); }
};

// A list of what somebody else owns.
template <class T>
class Refs : std::vector<T*> {
 public:
  using List = std::vector<T*>;
  using List::at, List::data, List::operator[], List::front, List::back, List::size, List::empty;
  using List::begin, List::end, List::rbegin, List::rend;
  using List::List;
  using List::push_back, List::pop_back, List::insert, List::erase, List::clear, List::reserve, List::resize;
  using typename List::value_type, typename List::iterator, typename List::const_iterator;
  Refs() = default;
  Refs(Refs& other) = default;  // as with Ref
  Refs(Refs&& other) = default;
  Refs& operator=(Refs& other) = default;
  Refs& operator=(Refs&& other) = default;

  List& All() { return *this; }

  const T* const* data() const { return List::data(); }
  const T* const* begin() const { return data(); }
  const T* const* end() const { return data() + size(); }
  auto rbegin() const { return std::reverse_iterator(end()); }
  auto rend() const { return std::reverse_iterator(begin()); }
  const T* at(size_t i) const { return List::at(i); }
  const T* front() const { return List::front(); }
  const T* back() const { return List::back(); }
  const T* operator[](size_t i) const { return List::operator[](i); }
};

}  // namespace Dravo::Sim
