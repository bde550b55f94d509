// The numbered tasks, and the classes by which all tasks run: the lowest class first, within one in the order of their
// creation.
#pragma once

#include <cstdint>

namespace title {

enum class TaskClass : int32_t {
  Root = 0,          ///< reads the input
  Control = 1,       ///< what the title does: its mode, the steps of a game, the pace
  Course = 5,        ///< who plays, and where in the stage
  Game = 6,          ///< players, scenery, scores, screens
  Surroundings = 7,  ///< points and light of the place that the players have reached
  Lights = 8,
  View = 9,
  Stage = 10,  ///< enemies, events, markers, weapons and shots
  EarlyObjects = 11,
  Objects = 12,
  ScreenEffects = 13,
  Sound = 14,
  Pause = 15,  ///< sees what the whole pass has asked for
};

enum class TaskId : int32_t {
  Mode = 1,
  SystemLoad = 2,
  Weapons = 4,  ///< the player's
  View = 5,
  Players = 6,  ///< who joins, goes on and has played how long
  Stage = 7,    ///< the enemies
  StageEvents = 8,
  TargetMarkers = 9,
  StageObjects = 11,
  ModelEntries = 12,  ///< models with moving textures, and those that follow the player
  Objects = 13,
  Models = 14,
  TitleShow = 15,
  DemoRun = 16,
  Sound = 18,
  Shots = 22,
  ScreenEffects = 26,
  Pause = 28,
  Flow = 37,  ///< the steps of a game
  TimeScale = 38,
  Scenes = 39,
  Sprites = 40,
  VertexBuffers = 41,
  Scores = 42,
  Lights = 44,
  Figures = 45,      ///< the people of the scenes
  StageRecord = 46,  ///< opening, play, result and ending of a stage
  ResultDisplays = 47,
  TargetWatch = 48,
  NameEntry = 49,
  RecordBoard = 50,
  Exposure = 51,
  DisplayCues = 53,
  MessageCues = 54,
  Environment = 55,
  Tagged = 57,  ///< shared by all tasks that are known by their tag
};

}  // namespace title
