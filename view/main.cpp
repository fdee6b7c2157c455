/*
 * Starts the game: fills in the title, the path of the pack and the messages for the player, then
 * hands all of it to the engine, whose result becomes the exit code.
 */
#include <filesystem>

#include "view/shell/GameRoot.h"

// Said while there is no game, and nobody knows the player's language.
constexpr char PackAdvice[] =
    "Delete this file if it is there, and start the game with ./play, which makes it anew.\n\n"
    "Bu dosya oradaysa sil ve oyunu ./play ile başlat: dosya yeniden yapılır.";
constexpr char AlreadyOpen[] =
    "Cinderwake is open already. A second game would overwrite what you win in the first: play on there, or close it."
    "\n\n"
    "Cinderwake zaten açık. İkinci bir oyun, ilkinde kazandıklarını silerdi: orada oyna ya da onu kapat.";
constexpr char Unsaved[] =
    "Your progress could not be saved, and the last line says why. Mend that, then press Enter: the game tries again."
    "\n\n"
    "İlerlemen kaydedilemedi, nedeni son satırda. Onu gider, sonra Enter'a bas: oyun yeniden dener.";

int main() {
  Dravo::View::GameRoot game;
  Engine::Options options;
  options.title = "Cinderwake";
  // Wherever a link to the program lies.
  const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe");
  // Two steps up from the program, so a program at /games/bin/run reads /games/cinderwake.pack.
  // The folder from which the game is started plays no part.
  options.pack = (program.parent_path().parent_path() / "cinderwake.pack").string();
  options.packAdvice = PackAdvice;
  options.alreadyOpen = AlreadyOpen;
  options.unsaved = Unsaved;
  return Engine::Run(game, options);
}
