// Rain, and the air between its drops, which is seen only when lightning strikes.

struct Drop {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float4 color : COLOR0;
};

#if VERTEX_PROGRAM

Drop main(float3 position : POSITION, float4 color : COLOR0, float4 instance : BLENDINDICES) {
  const float kFarthest = 5000;
  float bright = Strike().x;
  float3 place = Transform(instance.x, float4(position, 1));
  Drop drop;
  drop.position = bright > 0.01 || color.r > 0 ? ToClip(place) : float4(0, 0, 0, 1);
  drop.color = float4(color.rgb + bright * float3(0.75, 0.85, 1), color.a * saturate(1 - length(place - eye.xyz) / kFarthest));
  return drop;
}

#else

float4 main(Drop drop) : COLOR0 { return drop.color * globalColor; }

#endif
