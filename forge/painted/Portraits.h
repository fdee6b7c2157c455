#pragma once
#include "engine/Image.h"
#include "forge/people/Figure.h"

namespace Forge {

// Who keeps one of the eight houses in town.
struct Owner {
  std::string house;
  Person person;
};
std::vector<Owner> Owners();

// Head and shoulders of one of the cast, half turned to the right, with the face that a larger picture needs.
Engine::Image Portrait(const Person& person, int size);

// All of him, with the same face, as he stands; breath raises his chest.
Engine::Image FullLength(const Person& person, int size, float breath = 0);

// The same as it comes off a printer's stone: brown ink in lines, a little colour laid over it.
Engine::Image Printed(const Engine::Image& portrait);

}  // namespace Forge
