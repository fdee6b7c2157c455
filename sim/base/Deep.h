#pragma once
#include <cstddef>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

// Pointers that pass `const` on: in a const record they point to const objects.
namespace Dravo::Sim {

// Points to an object that something else owns.
template <class T>
class Ref {
 public:
  Ref(T* what = nullptr) : to(what) {}
  Ref(Ref& other) = default;  // not from a const record: the copy could be written through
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

// Points to an object that belongs to the record, and is deleted with it.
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

// A list of pointers to objects that something else owns.
template <class T>
class Refs : std::vector<T*> {
 public:
  using List = std::vector<T*>;
  using List::at, List::data, List::operator[], List::front, List::back, List::size, List::empty;
  using List::begin, List::end;
  using List::List;
  using List::push_back, List::erase, List::clear, List::resize;
  using typename List::value_type, typename List::iterator, typename List::const_iterator;
  Refs() = default;
  Refs(Refs& other) = default;  // not from a const list, for the same reason
  Refs(Refs&& other) = default;
  Refs& operator=(Refs& other) = default;
  Refs& operator=(Refs&& other) = default;

  List& All() { return *this; }

  const T* const* data() const { return List::data(); }
  const T* const* begin() const { return data(); }
  const T* const* end() const { return data() + size(); }
  const T* at(size_t i) const { return List::at(i); }
  const T* front() const { return List::front(); }
  const T* back() const { return List::back(); }
  const T* operator[](size_t i) const { return List::operator[](i); }
};

}  // namespace Dravo::Sim
