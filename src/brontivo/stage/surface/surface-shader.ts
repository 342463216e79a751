/*
 * Holds the GLSL for solid surfaces and for their depth in shadow maps. The vertex stage poses the
 * skin, turns the normal into scene space and packs the finish into `vFace` and `vBody`; the
 * fragment stage unpacks them, changes the colour by pattern, weather and picture, then adds sky,
 * sun and lamps and lastly air. Blocks under `#ifdef` make variants, and `CLEAR`, `RICH` and
 * `PICTURE` must be defined alike in both stages, since `vOpacity` and `vUv` pass between them.
 * `mostHoles` sets the length of the arrays, so `holeCount` must not pass 8.
 */
import { airCode } from "../air/air-shader.ts";
import { lightCode } from "../light/light-shader.ts";
import { outputCode } from "../picture/outputs.ts";
import { sightCode } from "../picture/sight.ts";

/** Landscapes that leave a hole in the flat ground */
export const mostHoles = 8;

/**
 * One shader draws all that is solid. Each point carries its colour (`tint`) and its finish: roughness, metal, glow
 * and velvet. Three pictures come out at once: what is lit steadily, what the flickering lights add, what flashes add.
 *
 * Without a graphics card a triangle takes as long as it has values to hand on to its pixels, whatever they do with
 * them: there are two of four numbers. Nothing is metal, velvet and light at once, so one number holds all three.
 */
export const surfaceVertex = /* glsl */ `
in vec4 tint;
in vec4 finish;
// Normal and roughness
out vec4 vFace;
// Colour, and metal above 0, velvet below, glow from 2
out vec4 vBody;
#ifdef CLEAR
out float vOpacity;
#endif
#if defined(RICH) || defined(PICTURE)
out vec2 vUv;
#endif
#ifdef USE_SKINNING
#include <skinning_pars_vertex>
#endif
void main() {
  vec3 objectNormal = normal;
  vec3 transformed = position;
  #ifdef USE_SKINNING
  #include <skinbase_vertex>
  #include <skinnormal_vertex>
  #include <skinning_vertex>
  #endif
  vec4 place = modelMatrix * vec4(transformed, 1.0);
  vFace = vec4((vec4(normalMatrix * objectNormal, 0.0) * viewMatrix).xyz, finish.x);
  vBody = vec4(tint.rgb, finish.z > 0.0 ? 2.0 + finish.z : finish.y - finish.w);
  #ifdef CLEAR
  vOpacity = tint.a;
  #endif
  #if defined(RICH) || defined(PICTURE)
  vUv = uv;
  #endif
  gl_Position = projectionMatrix * viewMatrix * place;
}`;

/**
 * Without `RICH` the fourth number of `vBody` is read back by range: a glow of 0.9 arrives as 2.9
 * and gives 3.6 times the colour, -0.6 is velvet 0.6, 0.9 is metal 0.9. `LAY` sums colours already
 * weighted by their cover, hence the division by `over.a`, held above zero for where nothing lies.
 * A lamp fades to nothing at its reach: at half of it `edge` is 0.9375. The `w` of `lampLight`
 * picks steady, fire or flash light; `steady` includes the last two scaled by `lampsNow`, while
 * `firelit` and `flashlit` keep them unscaled.
 */
export const surfaceFragment = /* glsl */ `
precision highp float;
precision highp sampler2DShadow;
${outputCode}
in vec4 vFace, vBody;
#ifdef CLEAR
in float vOpacity;
#endif
${sightCode}
${airCode}
${lightCode}
#ifdef RICH
uniform vec3 firstColour, secondColour, glowColour, veinColour;
uniform vec4 patternWay;
uniform vec4 surfaceFinish;
uniform float coat;
#ifdef PATTERN
uniform sampler2D pattern;
#endif
#if defined(WEATHER) || defined(GROUND)
uniform sampler2D weather;
#endif
#ifdef WEATHER
uniform vec3 worn, grown;
#endif
#endif
#if defined(RICH) || defined(PICTURE)
in vec2 vUv;
#endif
#ifdef PICTURE
uniform sampler2D picture;
uniform float pictureGlow;
#endif
#ifdef LAND
uniform sampler2D weather;
#endif

#ifdef GROUND
// Places and turned sides of landscapes, which have a ground of their own
uniform vec4 holes[${mostHoles}], holeSides[${mostHoles}];
uniform int holeCount;
#endif

void main() {
  vec3 place = placeSeen();
  #ifdef GROUND
  for (int i = 0; i < holeCount; i++) {
    vec2 off = place.xz - holes[i].xy;
    vec2 side = vec2(dot(off, holeSides[i].xy), dot(off, holeSides[i].zw));
    if (abs(side.x) < holes[i].z && abs(side.y) < holes[i].w) discard;
  }
  #endif
  vec3 n = normalize(vFace.xyz);
  vec3 back = cameraPosition - place;
  float nearness = inversesqrt(dot(back, back));
  vec3 v = back * nearness;
  // Blades of grass are lit like the ground, from whichever side they are seen.
  if (!gl_FrontFacing && dot(n, v) < 0.0) n = -n;
  vec3 albedo = vBody.rgb;
  float alpha = 1.0;
  #ifdef CLEAR
  alpha = vOpacity;
  #endif
  #ifndef RICH
  float rough = max(vFace.w, 0.05), metal = vBody.a < 1.5 ? max(vBody.a, 0.0) : 0.0, velvet = max(-vBody.a, 0.0);
  vec3 glow = albedo * max(vBody.a - 2.0, 0.0) * 4.0;
  #else
  float rough = max(surfaceFinish.x, 0.05), metal = surfaceFinish.y, velvet = surfaceFinish.w;
  alpha = patternWay.z;
  vec3 glow = glowColour;
  #ifdef PATTERN
  vec4 p = texture(pattern, vUv * patternWay.x);
  albedo *= mix(firstColour, secondColour, p.r) * p.g * 2.0;
  #ifdef BUMP
  // The slope of the pattern's height, from how it changes towards the neighbouring pixels
  vec3 px = dFdx(place), py = dFdy(place);
  float hx = dFdx(p.b), hy = dFdy(p.b);
  vec3 rx = cross(py, n), ry = cross(n, px);
  float area = dot(px, rx);
  vec3 slope = sign(area) * (hx * rx + hy * ry) * patternWay.y;
  n = normalize(abs(area) * n - slope);
  #endif
  #else
  albedo *= firstColour;
  #endif
  #ifdef GROUND
  // No ground is of one colour over many steps.
  albedo *= 0.7 + 0.6 * texture(weather, place.xz * 0.043).r;
  #endif
  #ifdef WEATHER
  // Two kinds of chance: broad patches, and thin veins
  vec4 w = texture(weather, vUv);
  float patches = w.r * 2.0 - 1.0;
  vec4 over = vec4(0.0);
  #define LAY(colour, amount) { float k = clamp(amount, 0.0, 1.0); over = vec4(mix(over.rgb, colour, k), over.a + (1.0 - over.a) * k); }
  LAY(vec3(0.70, 0.64, 0.48), worn.x * max(0.0, patches - 0.1) * 1.4)
  LAY(vec3(0.047, 0.03, 0.018), worn.y * max(0.0, 0.15 - patches) * 1.6)
  LAY(vec3(0.064, 0.147, 0.027), worn.z * max(0.0, patches + 0.05) * 1.7)
  LAY(vec3(0.79, 0.91, 1.0), grown.x * (0.4 + 0.6 * patches))
  LAY(vec3(0.007, 0.005, 0.004), grown.y * max(0.0, 1.4 * patches + 0.2))
  float vein = max(0.0, 1.0 - w.g * 22.0);
  LAY(veinColour, grown.z * vein)
  albedo = mix(albedo, over.rgb / max(over.a, 0.001), over.a);
  glow += veinColour * vein * grown.z * grown.z * 3.0;
  #endif
  #endif
  #ifdef PICTURE
  vec4 shown = texture(picture, vUv);
  if (shown.a < 0.02) discard;
  albedo *= shown.rgb;
  alpha *= shown.a;
  glow = albedo * pictureGlow;
  #endif
  #ifdef LAND
  // Close by, the painted picture has no detail left.
  albedo *= (0.8 + 0.4 * texture(weather, place.xz * 0.31).r) * (0.88 + 0.24 * texture(weather, place.xz * 1.7).r);
  #endif

  float nv = max(dot(n, v), 0.0);
  vec3 body = albedo * (1.0 - metal);
  vec3 mirror = mix(vec3(0.04), albedo, metal);
  float rim = 1.0 - nv;
  float rim4 = rim * rim * rim * rim;

  float up = n.y * 0.5 + 0.5;
  vec3 around = mix(groundLight, skyLight, up);
  // Cloth and hair catch some light at their edges.
  vec3 c = around * (body + velvet * rim4 * mix(albedo, vec3(1.0), 0.3));
  vec3 r = reflect(-v, n);
  vec3 far = mix(groundLight, mix(airHorizon, airTop, max(r.y, 0.0)) * mirrored, smoothstep(-0.1, 0.15, r.y));
  vec3 gleam = mirror + (max(vec3(1.0 - rough), mirror) - mirror) * rim4 * rim;
  c += mix(far, around, rough) * gleam * (1.0 - 0.6 * rough);

  float facing = dot(n, sunTo);
  if (facing > 0.0 && sunLight.r + sunLight.g + sunLight.b > 0.0) {
    vec3 light = sunLight * (facing * sunReaches(place, n));
    c += light * (body + velvet * rim4 * albedo + mirror * sunGleam * shineOf(n, v, sunTo, rough));
    #ifdef COAT
    c += light * sunGleam * coat * 0.04 * shineOf(n, v, sunTo, 0.15);
    #endif
  }

  vec3 fire = vec3(0.0), flash = vec3(0.0);
  #ifndef LAMPLESS
  for (int i = 0; i < lampCount; i++) {
    vec3 to = lampPlace[i].xyz - place;
    float reach = lampPlace[i].w;
    float d2 = dot(to, to);
    float edge = clamp(1.0 - d2 * d2 / (reach * reach * reach * reach), 0.0, 1.0);
    if (edge <= 0.0) continue;
    vec3 l = to * inversesqrt(d2);
    // Light creeps a little round soft things, or faces beside a fire would end in a line.
    float lit = (dot(n, l) + 0.12) / 1.12;
    if (lit <= 0.0) continue;
    float cone = lampAim[i].w < -1.5 ? 1.0 : smoothstep(lampAim[i].w, lampWay[i].x, -dot(l, lampAim[i].xyz));
    float power = edge * edge * cone / max(d2, 0.02);
    if (power <= 0.0) continue;
    power *= lampReaches(n * (0.015 + 0.045 * sqrt(d2)) - to, lampWay[i], reach);
    vec3 got = lampLight[i].rgb * power * lit * (body + velvet * rim4 * albedo + mirror * shineOf(n, v, l, max(rough, 0.2)));
    if (lampLight[i].w < 0.5) c += got;
    else if (lampLight[i].w < 1.5) fire += got;
    else flash += got;
  }
  #endif

  // Glass is seen at its edges.
  alpha += (1.0 - alpha) * rim4 * 0.6;
  vec4 air = airBefore(-v, 1.0 / nearness);
  c += fire * lampsNow.x + flash * lampsNow.y;
  steady = vec4(mix(c + glow, air.rgb, air.a), alpha);
  firelit = vec4(fire * (1.0 - air.a), alpha);
  flashlit = vec4(flash * (1.0 - air.a), alpha);
}`;

/** Only how far away things are, for shadow maps */
export const depthVertex = /* glsl */ `
#ifdef USE_SKINNING
#include <skinning_pars_vertex>
#endif
void main() {
  vec3 transformed = position;
  #ifdef USE_SKINNING
  #include <skinbase_vertex>
  #include <skinning_vertex>
  #endif
  gl_Position = projectionMatrix * modelViewMatrix * vec4(transformed, 1.0);
}`;

/**
 * The colour is a mere filler: depth comes from `gl_Position`, and this stage neither changes it
 * nor discards a pixel. So a mesh drawn with it fills its whole outline, even where
 * `surfaceFragment` would discard for a hole or a clear spot of a picture. `depthVertex` bends
 * skins by the same three.js chunks as `surfaceVertex`, but without `skinnormal_vertex`, as no
 * light is worked out here. A change to how one of the two moves its points must be made in the
 * other too, or shadows would part from the things that throw them.
 */
export const depthFragment = /* glsl */ `
precision highp float;
out vec4 colour;
void main() { colour = vec4(1.0); }`;
