// Lightning strikes every few seconds. All programs see the same.

float Chance(float number) { return frac(sin(number * 12.9898) * 43758.5453); }

#if VERTEX_PROGRAM

/// How bright it is, how far to the right, its number, and whether its bolt is seen.
float4 Strike() {
  const float kClock = 12.9, kPeriod = 4.5;  // the shadows of the clouds move all the time: in seconds, at full speed
  float seconds = kClock * worldToClouds[3].y;
  float number = floor(seconds / kPeriod);
  float age = seconds - kPeriod * (number + 0.1 + 0.6 * Chance(number));
  float bright = 0;
  for (int i = 0; i < 3; ++i) {  // a flash, and two weaker ones right behind it
    float since = age - 0.14 * i;
    bright += since < 0 ? 0 : (1 - 0.25 * i) * exp(-9 * since);
  }
  return float4(bright, 1.1 * Chance(number + 0.3) - 0.55, number, Chance(number + 0.7) < 0.75);
}

#endif
