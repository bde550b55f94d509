/*
 * Turns five path settings and the program's name into the folders and the settings file. An empty
 * setting falls back for the user, cache and metadata folders; the game and update folders stay
 * empty.
 */
#include "runtime/app/paths.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>

#include <memory>

#include "runtime/app/cvar.h"
#include "runtime/app/filesystem.h"

namespace rex {

namespace fs = std::filesystem;

namespace {

using PathSetting = cvar::Setting<std::string>;

const PathSetting gameDataRoot{"game_data_root", cvar::kNotInMenus, "Folder of the title's files", ""};
const PathSetting userDataRoot{"user_data_root", cvar::kNotInMenus, "Folder of saves and logs", ""};
const PathSetting updateDataRoot{"update_data_root", cvar::kNotInMenus, "The title is played as it was released", ""};
const PathSetting cacheRoot{"cache_root", cvar::kNotInMenus, "Folder of what can be made anew", ""};
const PathSetting metadataRoot{"metadata_root", cvar::kNotInMenus, "Nothing is kept there", ""};

// SDL allocates the string, so SDL_free has to release it. Null means that SDL has no folder to
// offer, and the executable's folder takes its place.
fs::path UserFolder(const std::string& name) {
  const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetPrefPath(nullptr, name.c_str()), SDL_free);
  return folder ? fs::path(folder.get()) : filesystem::GetExecutableFolder();
}

fs::path Choose(const PathSetting& setting, const fs::path& otherwise) {
  return setting.Get().empty() ? otherwise : fs::path(setting.Get());
}

}  // namespace

PathConfig ResolvePaths(const std::string& name) {
  // Not through `Choose`, whose argument would be worked out in any case: SDL_GetPrefPath creates
  // the folder that it names.
  const fs::path user = userDataRoot.Get().empty() ? UserFolder(name) : fs::path(userDataRoot.Get());
  return {.game_data_root = gameDataRoot.Get(),
          .user_data_root = user,
          .update_data_root = updateDataRoot.Get(),
          .cache_root = Choose(cacheRoot, user / "cache"),
          .metadata_root = Choose(metadataRoot, user / "metadata"),
          .config_path = filesystem::GetExecutableFolder() / (name + ".toml")};
}

}  // namespace rex
