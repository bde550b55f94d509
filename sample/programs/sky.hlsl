// The sky, on a dome around the eye: the sun's light, scattered by air and by what floats in it, and clouds. Where a
// second texture moves, there is lightning. Without light it is the rain that falls from the sky or, with a texture, heaps
// of cloud.

#include "lightning.hlsl"

#if !SKY && PUFFS
#include "puffs.hlsl"
#elif !SKY
#include "rain.hlsl"
#else

struct Ray {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float3 direction : TEXCOORD0;
  float3 light : TEXCOORD1;
  float2 cloudWay : TEXCOORD2;
  float4 strike : TEXCOORD3;
};

#if VERTEX_PROGRAM

float4 sunDirection : register(c1);
float4 hazeShape : register(c14);   // 1 - g * g, 1 + g, 2 * g: the greater g, the narrower the glow around the sun
float4 skyFactors : register(c16);  // brightness, depth of the air
float4 sunColor : register(c17);
float4 scattering : register(c19);  // on each metre, in all
float4 hazeScattering : register(c20);
float4 airScattering : register(c21);
float4 inverseScattering : register(c22);

static const float kSunStrength = 60;

Ray main(float3 position : POSITION, float4 instance : BLENDINDICES) {
  float3 place = Transform(instance.x, float4(position, 1));
  float3 direction = normalize(place - eye.xyz);
  float toSun = dot(direction, sunDirection.xyz);
  float path = skyFactors.y / (max(direction.y, 0) + 0.12);  // longest along the horizon
  float3 lost = 1 - exp(-scattering.rgb * path);
  float3 air = airScattering.rgb * (1 + toSun * toSun);
  float3 haze = hazeScattering.rgb * hazeShape.x / pow(hazeShape.y - hazeShape.z * toSun, 1.5);
  float3 seen = (air + haze) * inverseScattering.rgb * lost;
  float3 arriving = lerp(1, sunColor.rgb, pow(saturate(toSun), 4));  // high above, the light hasn't lost its blue yet

  Ray ray;
  ray.position = ToClip(place);
  ray.direction = direction;
  ray.light = kSunStrength * skyFactors.x * (groundLight.rgb + skyLight.rgb) * arriving * seen;
  ray.cloudWay = textureWays[0].xy;
  ray.strike = textureWays[1].x > 0 ? Strike() : 0;
  return ray;
}

#else

sampler2D clouds : register(s0);

/// Clouds in a flat layer: the more of them lies on the way, the less of the sky is seen.
float3 Clouded(float3 sky, float3 direction, float2 way, float glow) {
  float3 cloud = tex2D(clouds, 0.1 * direction.xz / (max(direction.y, 0) + 0.07) + way).rgb;
  float3 light = sunLight.rgb * (0.15 + 0.5 * glow);
  sky = lerp(sky, hazeColor.rgb + light, 0.4 * cloud.g);
  return lerp(sky, hazeColor.rgb * (0.5 + 0.4 * cloud.b) + light + 0.2 * cloud.b * sunLight.rgb, 0.85 * cloud.r);
}

/// Below the horizon the same clouds lie like a sea.
float3 CloudSea(float3 direction, float2 way) {
  float3 cloud = tex2D(clouds, 0.16 * direction.xz / (0.07 - direction.y) + way).rgb;
  float3 gaps = hazeColor.rgb * float3(0.4, 0.46, 0.66), shade = hazeColor.rgb * float3(0.7, 0.7, 0.86);
  float3 heaps = lerp(shade, 0.6 * hazeColor.rgb + 0.4 * sunLight.rgb + 0.12, smoothstep(0.25, 0.8, cloud.b));
  return lerp(gaps, heaps, saturate(0.12 + 1.5 * cloud.r + 0.25 * cloud.g));
}

/// From -1 to 1, with a corner at each whole number.
float Crooked(float height, float seed) {
  float corner = floor(height);
  return 2 * lerp(Chance(corner + seed), Chance(corner + 1 + seed), height - corner) - 1;
}
float BoltAt(float height, float seed) {
  return 0.05 * Crooked(9 * height, seed) + 0.02 * Crooked(31 * height, seed + 5) + 0.006 * Crooked(97 * height, seed + 9);
}
float Line(float distance, float width) { return exp(-distance * distance / (width * width)); }

/// The clouds around it shine; the bolt itself comes down from them to the horizon, with a branch.
float3 Lightning(float3 direction, float4 strike) {
  const float kTop = 0.42;
  float2 place = direction.xy / max(-direction.z, 0.05);  // ahead
  float height = place.y, aside = place.x - strike.y;
  float bolt = BoltAt(height, strike.z), fork = kTop * (0.4 + 0.4 * Chance(strike.z + 0.5));
  float down = max(fork - height, 0);
  float branch = BoltAt(fork, strike.z) + (Chance(strike.z) < 0.5 ? -0.6 : 0.6) * down + 0.4 * BoltAt(height, strike.z + 3);
  float seen = strike.w * step(direction.z, 0) * smoothstep(kTop, 0.7 * kTop, height);
  float light = Line(aside - bolt, 0.0022) + 0.25 * Line(aside - bolt, 0.012);
  light += step(height, fork) * step(0.35 * fork, height) * (0.5 * Line(aside - branch, 0.0014) + 0.1 * Line(aside - branch, 0.008));
  float glow = 0.12 + 0.5 * saturate(-direction.z) * exp(-6 * (aside * aside + (height - 0.3) * (height - 0.3)));
  return strike.x * (glow * float3(0.62, 0.72, 1) + 2.5 * seen * light * float3(0.85, 0.9, 1));
}

float4 main(Ray ray) : COLOR0 {
  float3 direction = normalize(ray.direction);
  if (direction.y < 0) {
    float haze = hazeColor.a * exp2(18 * direction.y);
    return float4(lerp(CloudSea(direction, ray.cloudWay), HazeLight(direction), haze), 1) * globalColor;
  }
  float3 sky = 1 - exp(-ray.light);  // never brighter than white
  float disc = smoothstep(0.9996, 0.9998, dot(direction, sunDirection.xyz));
  sky += sunLight.rgb * (disc + 0.3 * SunGlow(direction, 300));
  sky = Clouded(sky, direction, ray.cloudWay, SunGlow(direction, 5));
  float horizon = hazeColor.a * exp2(-24 * max(direction.y, 0));
  float3 light = lerp(sky, HazeLight(direction), horizon);
  if (ray.strike.x > 0.01) light += Lightning(direction, ray.strike) * (0.6 + 0.8 * light);
  return float4(light, 1) * globalColor;
}

#endif

#endif
