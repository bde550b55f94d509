/*
 * Ties callbacks to keys that are themselves text settings. RunBinds translates each setting's
 * current text with KeyFromName at every press, so a changed setting works at once.
 */
#include "runtime/app/key_binds.h"

#include <SDL_keyboard.h>

#include <map>
#include <memory>
#include <vector>

#include "runtime/app/cvar.h"

namespace rex::ui {

namespace {

struct Bind {
  const cvar::Setting<std::string> key;
  std::function<void()> callback;
};

std::map<std::string, std::unique_ptr<Bind>>& binds() {
  static std::map<std::string, std::unique_ptr<Bind>> instance;
  return instance;
}

}  // namespace

SDL_Scancode KeyFromName(const std::string& name) {
  // These come before SDL's names; "Plus" means the key that SDL calls equals.
  static const std::map<std::string, SDL_Scancode> own = {
      {"Shift", SDL_SCANCODE_LSHIFT},         {"Control", SDL_SCANCODE_LCTRL}, {"Alt", SDL_SCANCODE_LALT},
      {"Minus", SDL_SCANCODE_MINUS},          {"Plus", SDL_SCANCODE_EQUALS},   {"LBracket", SDL_SCANCODE_LEFTBRACKET},
      {"RBracket", SDL_SCANCODE_RIGHTBRACKET}};
  const auto key = own.find(name);
  if (key != own.end()) return key->second;
  // Going through the key's label follows the user's keyboard layout; the scancode's name is the
  // fallback.
  const SDL_Scancode labelled = SDL_GetScancodeFromKey(SDL_GetKeyFromName(name.c_str()));
  return labelled != SDL_SCANCODE_UNKNOWN ? labelled : SDL_GetScancodeFromName(name.c_str());
}

void RegisterBind(const std::string& name, const std::string& defaultKey, const std::string& description,
                  std::function<void()> callback) {
  // The old bind must go first: while its setting lives, the name is taken and the new setting
  // couldn't register.
  binds().erase(name);
  binds().emplace(name, new Bind{{name, "Keys", description, defaultKey}, std::move(callback)});
}

void RunBinds(SDL_Scancode key) {
  if (key == SDL_SCANCODE_UNKNOWN) return;
  // Collected before any runs, so a callback may register binds without disturbing the loop.
  std::vector<std::function<void()>> callbacks;
  for (const auto& [name, bind] : binds()) {
    if (KeyFromName(bind->key) == key) callbacks.push_back(bind->callback);
  }
  for (const auto& callback : callbacks) callback();
}

}  // namespace rex::ui
