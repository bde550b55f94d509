// The pictures that games with points alone have brought.
#pragma once

namespace title {

bool GalleryScreenOpen();
void GalleryScreenClose();
bool GalleryScreenIsRunning();

}  // namespace title
