// Heaps of cloud: soft pictures that face the eye. Close to it they are no more than mist.

struct Puff {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float2 corner : TEXCOORD0;  // from -1 to 1
  float2 turned : TEXCOORD1;  // the same in the picture
  float3 toEye : TEXCOORD2;
  float3 toSun : TEXCOORD3;   // to the right, upwards, and to the eye
  float4 color : TEXCOORD4;   // alpha: how much of it is seen
  float3 light : TEXCOORD5;   // all but the sun's
};

#if VERTEX_PROGRAM

float4 sunDirection : register(c1);

/// All four corners lie in the middle; `corner` holds how far away they are. Alpha says by what part of a circle the
/// picture is turned.
Puff main(float3 position : POSITION, float3 outwards : NORMAL, float4 corner : TEXCOORD0, float4 color : COLOR0,
          float4 instance : BLENDINDICES) {
  float3 middle = Transform(instance.x, float4(position, 1));
  float3 toEye = eye.xyz - middle;
  float distance = length(toEye);
  float3 forward = toEye / distance;
  float3 right = normalize(cross(float3(0, 1, 0), forward)), up = cross(forward, right);
  float3 place = middle + corner.x * right + corner.y * up;

  float radius = abs(corner.x), sine = sin(6.2832 * color.a), cosine = cos(6.2832 * color.a);
  Puff puff;
  puff.position = ToClip(place);
  puff.corner = corner.xy / radius;
  puff.turned = float2(cosine * puff.corner.x - sine * puff.corner.y, sine * puff.corner.x + cosine * puff.corner.y);
  puff.toEye = eye.xyz - place;
  puff.toSun = float3(dot(sunDirection.xyz, right), dot(sunDirection.xyz, up), dot(sunDirection.xyz, forward));
  float sunlit = saturate(0.5 + 0.6 * dot(normalize(outwards), sunDirection.xyz));  // by the side that it is on
  puff.color = float4(color.rgb * lerp(0.6, 1, sunlit), smoothstep(2, 6, distance / radius));
  puff.light = groundLight.rgb + 0.5 * skyLight.rgb;
  return puff;
}

#else

sampler2D heap : register(s0);  // red: its billows; alpha: its shape

float4 main(Puff puff) : COLOR0 {
  float4 texel = tex2D(heap, 0.5 + 0.49 * puff.turned);
  float3 normal = float3(puff.corner, sqrt(saturate(1 - dot(puff.corner, puff.corner))));
  float sunlit = saturate(0.45 + 0.55 * dot(normal, puff.toSun) + 0.7 * (texel.r - 0.5));
  float alpha = texel.a * smoothstep(1, 0.8, length(puff.corner)) * puff.color.a;
  float3 color = puff.color.rgb * (puff.light + sunlit * sunLight.rgb);
  return float4(InHaze(color, puff.toEye), alpha) * globalColor;
}

#endif
