// What the renderer hands to every program, by register. Positions, directions and distances are those of the world.

#if VERTEX_PROGRAM

float4 eye : register(c0);
float4 skyLight : register(c4);     // comes on top as far as a surface looks up, and is taken off as it looks down
float4 groundLight : register(c5);  // reaches every surface
float4 lampPositions[2] : register(c6);
float4 lampFalloffs[2] : register(c8);       // x: whether it is on; y times the distance + z: how much arrives
float4 modelMatrices[24] : register(c24);    // three rows for each instance
float4 mixture : register(c48);              // of two models: x of the first and y of the second
float4 worldToClip[4] : register(c80);       // columns
float4 textureMatrices[6] : register(c100);  // two rows for each texture
float4 lampColors[4] : register(c110);       // ambient and diffuse, for each lamp
float4 materialColors[2] : register(c116);   // ambient, diffuse

float4 ToClip(float3 position) {
  return position.x * worldToClip[0] + position.y * worldToClip[1] + position.z * worldToClip[2] + worldToClip[3];
}

/// By the first of its three registers.
float3 Transform(float firstRow, float4 v) {
  int row = int(firstRow);
  return float3(dot(modelMatrices[row], v), dot(modelMatrices[row + 1], v), dot(modelMatrices[row + 2], v));
}

#else

float4 globalColor : register(c0);   // the exposure, and the tint of what is drawn
float4 sunDirection : register(c2);  // towards it
float4 passLimits : register(c3);    // x: the least alpha that is drawn
float4 hazeColor : register(c9);     // alpha 0: there is none
float4 hazeLimits : register(c28);   // y: where it begins; w: 1 / the distance to where nothing is seen any more
float4 sunLight : register(c30);
float4 specularColor : register(c34);
float4 emission : register(c35);
float4 shininess : register(c36);

/// How much of the sun's glow an eye sees that looks this way.
float SunGlow(float3 direction, float sharpness) {
  return pow(saturate(dot(direction, sunDirection.xyz)), sharpness);
}

/// Far things fade into the haze, which glows where the sun shines through.
float3 InHaze(float3 color, float3 toEye) {
  float distance = length(toEye);
  float depth = smoothstep(0, 1, (distance - hazeLimits.y) * hazeLimits.w);
  float3 haze = hazeColor.rgb + 0.25 * sunLight.rgb * SunGlow(-toEye / distance, 8);
  return lerp(color, haze, hazeColor.a * depth);
}

#endif
