#include "title/ui2d/indicator.h"
#include "title/ui2d/sprite_anim.h"
#include "title/ui2d/sprite_banks.h"

namespace title {

void SpriteTaskCreate() {}
void SpriteBanksInit() {}
void SpriteBankLoad(int) {}
void SpriteBankRelease(int) {}
bool SpriteBankIsLoading(int) { return false; }
bool SpriteBank2IsLoading() { return false; }

bool SpriteAnimSetAnim(SpriteAnim*, const char*) { return false; }
bool SpriteAnimPlaySegment(SpriteAnim*, const SpriteSegment&) { return false; }
bool SpriteAnimPlaySegmentThen(SpriteAnim*, const SpriteSegment&, const SpriteSegment&) { return false; }
bool SpriteAnimSetLoop(SpriteAnim*, bool) { return false; }
bool SpriteAnimSetAlpha(SpriteAnim*, float) { return false; }
bool SpriteAnimSetPosition(SpriteAnim*, const Vec3&) { return false; }
bool SpriteAnimResume(SpriteAnim*) { return false; }
const SpriteNode* SpriteAnimFindNodePos(const SpriteAnim*, const char*) { return nullptr; }

bool SpriteAnimSetFrame(SpriteAnim*, float) { return false; }
float SpriteAnimGetAlpha(const SpriteAnim*) { return 1; }
bool SpriteAnimSetPartHidden(SpriteAnim*, const char*, bool) { return false; }

void IndicatorInit(Indicator&) {}
void IndicatorSetOn(Indicator&, bool) {}
void IndicatorUpdate(Indicator&) {}
void IndicatorDraw(const Indicator&) {}

bool SpriteAnimSetPartTreeHidden(SpriteAnim*, const char*, bool) { return false; }

}  // namespace title
