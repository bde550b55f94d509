// The sky, on a dome around the eye: the sun's light, scattered by air and by what floats in it, and clouds.

struct Ray {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float3 direction : TEXCOORD0;
  float3 light : TEXCOORD1;
  float2 cloudWay : TEXCOORD2;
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
  return float4(lerp(sky, HazeLight(direction), horizon), 1) * globalColor;
}

#endif
