// Water to the horizon: waves that mirror the sky and glitter in the sun.

struct Water {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float3 place : TEXCOORD0;
  float3 toEye : TEXCOORD1;
};

#if VERTEX_PROGRAM

Water main(float3 position : POSITION, float4 instance : BLENDINDICES) {
  Water water;
  water.place = Transform(instance.x, float4(position, 1));
  water.position = ToClip(water.place);
  water.toEye = eye.xyz - water.place;
  return water;
}

#else

static const float3 kDeep = float3(0.01, 0.06, 0.10), kShallow = float3(0.03, 0.20, 0.22);
static const float3 kZenith = float3(0.16, 0.36, 0.66);

/// The slope of waves that run this way, bent by others that cross them.
float2 Slope(float2 place, float2 way, float waveLength) {
  float along = dot(place, way) * (6.2832 / waveLength);
  float across = dot(place, float2(-way.y, way.x)) * (6.2832 / waveLength);
  return way * cos(along + 1.4 * sin(0.37 * across) + 0.8 * sin(0.73 * across + 0.5 * along));
}

float4 main(Water seen) : COLOR0 {
  float distance = length(seen.toEye);
  float3 toEye = seen.toEye / distance;
  float2 slope = 0, way = float2(0.8, 0.6);
  float waveLength = 110;
  for (int i = 0; i < 8; ++i) {
    float visible = saturate(1.5 - distance / (60 * waveLength));  // far waves are too small to be told apart
    slope += visible * Slope(seen.place.xz, way, waveLength);
    way = float2(0.36 * way.x - 0.93 * way.y, 0.93 * way.x + 0.36 * way.y);
    waveLength *= 0.6;
  }
  float3 normal = normalize(float3(0.05 * slope.x, 1, 0.05 * slope.y));

  float daylight = saturate(1.4 * hazeColor.g);
  float3 mirrored = reflect(-toEye, normal);
  float3 sky = lerp(hazeColor.rgb, daylight * kZenith, sqrt(saturate(mirrored.y)));
  float mirrors = 0.02 + 0.98 * pow(1 - saturate(dot(normal, toEye)), 5);
  float3 water = daylight * lerp(kDeep, kShallow, saturate(normal.x * 4 + 0.5));
  float3 color = lerp(water, sky, mirrors);
  color += sunLight.rgb * (1.5 * SunGlow(mirrored, 600) + 0.25 * SunGlow(mirrored, 40));
  return float4(InHaze(color, seen.toEye), 1) * globalColor;
}

#endif
