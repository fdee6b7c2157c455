#pragma once
#include "engine/Image.h"
#include "forge/people/PersonModel.h"

namespace Forge {

// The owner of one of the eight houses of the town.
struct Owner {
  std::string house;
  Person person;
};
std::vector<Owner> Owners();

// Head and shoulders, half turned to the right, with a more detailed face than in the game.
Engine::Image Portrait(const Person& person, int size);

Engine::Image FullLength(const Person& person, int size, const Pose& pose = {});  // the whole figure, the same face

// Turns a portrait into an old print: brown lines with a little colour.
Engine::Image Printed(const Engine::Image& portrait);

}  // namespace Forge
