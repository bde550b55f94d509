// Aircraft that fly together in a scene, and a camera that goes along.
#pragma once

#include <vector>

#include "sample/writers/scene_writer.h"

namespace sample {

using Places = std::vector<SceneWriter::PlaceKey>;

/// Each place points to where the next one is.
Places Heading(Places places);
/// The same way beside the leader, with a sway of its own.
Places Beside(const Places& leader, const title::Vec3& offset, float sway);
/// On his left, 0, or on his right, 1.
Places Wing(const Places& leader, int side);
/// He and as many others, two at most.
void AddSquadron(SceneWriter& scene, const char* aircraft, const Places& leader, int others);

/// The camera flies beside somebody from one of his keys to another, first here and then there. It looks at a place
/// beside him, so that he isn't in the middle of the picture.
std::vector<SceneWriter::CameraKey> FlyAlong(const Places& places, size_t first, size_t last, const title::Vec3& from,
                                             const title::Vec3& to, const title::Vec3& look, float lens);

}  // namespace sample
