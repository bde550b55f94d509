// Measures how bright the scene is.
#pragma once

namespace title {

/// The luminance in the middle of the scene two calls ago, from 0 to 1: between the mean of its darkest and brightest
/// place and its average, by the average's weight.
float ExposureMeasure(float averageWeight);

}  // namespace title
