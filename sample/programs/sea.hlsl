// Water: waves that mirror the sky and what stands in the sea, and glitter in the sun. Without light it is the shadow
// that land throws on the water.

struct Water {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float2 place : TEXCOORD0;  // in the model
  float3 toEye : TEXCOORD1;
  float3 onScreen : TEXCOORD2;
  float3 inShadows : TEXCOORD3;
  float3 inClouds : TEXCOORD4;  // z: how dark the shadow is that land throws
};

#if VERTEX_PROGRAM

float4 sunDirection : register(c1);

Water main(float3 position : POSITION, float3 normal : NORMAL, float4 instance : BLENDINDICES) {
  float3 place = Transform(instance.x, float4(position, 1));
  Water water;
  float shade = 0;
#if !WATER
  // The side that the sun sees lies down on the water. At its edge, where the land turns away, it fades.
  shade = saturate(1.6 * dot(normalize(Transform(instance.x, float4(normal, 0))), sunDirection.xyz));
  place -= sunDirection.xyz * (place.y / max(sunDirection.y, 0.1));
  place += 0.002 * (eye.xyz - place);
#endif
  water.place = position.xz;
  water.position = ToClip(place);
  water.toEye = eye.xyz - place;
  water.onScreen = water.position.xyw;
  water.inShadows = Multiply(place, worldToShadows).xyz;
  water.inClouds = float3(Multiply(place, worldToClouds).xy, shade);
  return water;
}

#else


static const float3 kDeep = float3(0.01, 0.06, 0.10), kShallow = float3(0.03, 0.20, 0.22);
static const float kPeriod = 1200;  // squares of water fit together: their waves repeat

/// Rises by a circle for each wave that runs this way.
float Phase(float2 place, float2 waves) { return dot(place, round(waves * kPeriod)) * (6.2832 / kPeriod); }

/// The slope of waves that run this way, bent by others that cross them.
float2 Slope(float2 place, float2 way, float waveLength) {
  float2 along = way / waveLength, across = float2(-along.y, along.x);
  float bend = 1.4 * sin(Phase(place, 0.37 * across)) + 0.8 * sin(Phase(place, 0.73 * across + 0.5 * along));
  return way * cos(Phase(place, along) + bend);
}

static const float kShadow = 0.35;  // what is left of the light

float4 main(Water seen) : COLOR0 {
#if !WATER
  return float4(lerp(1, InHaze(kShadow, seen.toEye), seen.inClouds.z), 1);
#else
  float distance = length(seen.toEye);
  float3 toEye = seen.toEye / distance;
  float2 slope = 0, way = float2(0.8, 0.6);
  float waveLength = 110;
  for (int i = 0; i < 8; ++i) {
    float visible = saturate(1.5 - distance / (40 * waveLength));  // far waves are too small to be told apart
    slope += visible * Slope(seen.place, way, waveLength);
    way = float2(0.36 * way.x - 0.93 * way.y, 0.93 * way.x + 0.36 * way.y);
    waveLength *= 0.6;
  }
  float3 normal = normalize(float3(0.05 * slope.x, 1, 0.05 * slope.y));

  float daylight = saturate(1.4 * hazeColor.g);
  float3 mirrored = reflect(-toEye, normal);
  float2 onMirror = 0.5 + float2(0.5, -0.5) * seen.onScreen.xy / seen.onScreen.z;
  float3 sky = tex2D(mirror, onMirror + 0.4 * normal.xz).rgb;
  float mirrors = 0.02 + 0.98 * pow(1 - saturate(dot(normal, toEye)), 5);
  float3 water = daylight * lerp(kDeep, kShallow, saturate(normal.x * 4 + 0.5));
  float sunlit = Unshadowed(seen.inShadows) * (1 - tex2D(cloudShadows, seen.inClouds.xy).r);
  float3 color = lerp(2 * water, sky, mirrors) * lerp(kShadow, 1, sunlit);
  color += sunlit * sunLight.rgb * (1.5 * SunGlow(mirrored, 600) + 0.25 * SunGlow(mirrored, 40));
  return float4(InHaze(color, seen.toEye), 1) * globalColor;
#endif
}

#endif
