/*
 * Draws the sky on two unit spheres seen from inside: one for all that stands still, one whose
 * stars and aurora are added on top. Both materials share one uniforms object, made of the air's
 * entries and this class's own, so a value written once reaches both shaders. A new air goes
 * through apply, which sets the strengths, drops or restores shader parts when sparing, and hides
 * the moving sphere when it has nothing to show. Between airs, tick alone moves the animation on.
 */
import { AdditiveBlending, BackSide, GLSL3, Mesh, ShaderMaterial, SphereGeometry } from "three";
import { outputCode } from "../picture/outputs.ts";
import type { Air } from "./air.ts";
import { type AirUniforms, airCode, noiseCode } from "./air-shader.ts";

/**
 * The sphere's own position serves as the view direction. mat3 drops the eye's translation, and
 * xyww puts w in place of z, so depth becomes w / w = 1. The mesh's own matrix isn't used: moving
 * or turning the mesh changes nothing.
 */
const vertexShader = /* glsl */ `
out vec3 vDirection;
void main() {
  vDirection = position;
  // At the far plane, wherever the eye is
  gl_Position = (projectionMatrix * vec4(mat3(viewMatrix) * position, 1.0)).xyww;
}`;

/**
 * Dividing by h + 0.16 squeezes the layers towards the horizon and stays finite at h = 0. The disc
 * is full within about 1 degree of the sun and gone at about 1.5. Haze comes last, so it also
 * covers clouds and disc: at h = 0.1 its share is about 0.01 with fogHeight 0 and 0.61 with
 * fogHeight 1.
 */
const stillSky = /* glsl */ `
precision highp float;
${outputCode}
in vec3 vDirection;
uniform vec3 discColour;
uniform float clouds, storm, fantasy, stars;
${airCode}
${noiseCode}
float layered(vec2 p) {
  return softChance(p) * 0.5 + softChance(p * 2.1 + 3.0) * 0.27 + softChance(p * 4.3 + 7.0) * 0.15 + softChance(p * 9.1) * 0.08;
}
void main() {
  vec3 d = normalize(vDirection);
  float h = max(d.y, 0.0);
  float s = max(dot(d, airSun), 0.0);
  vec3 c = airColour(d);
  // Clouds lie in layers that draw together towards the horizon.
  vec2 flat_ = d.xz / (h + 0.16);
  float veil = smoothstep(0.015, 0.12, h);
  #ifdef CLOUDS
  if (clouds > 0.0) {
    float n = layered(flat_ * vec2(1.1, 1.5) + 4.0);
    float m = smoothstep(0.46, 0.72, n) * veil * (1.0 - smoothstep(0.45, 0.9, h) * 0.6);
    vec3 white = mix(airHorizon, vec3(dot(airHorizon, vec3(0.33)) * 1.12), 0.5) * (0.75 + 0.35 * n);
    c = mix(c, white + airGlow * s * s * s * 0.6, m * clouds * 0.75);
  }
  #endif
  #ifdef STORM
  if (storm > 0.0) {
    float n = 0.6 * softChance(flat_ * 1.3) + 0.4 * softChance(flat_ * 3.4 + 5.0);
    c *= 1.0 - 0.62 * smoothstep(0.3, 0.8, n) * storm * smoothstep(-0.05, 0.2, d.y);
  }
  #endif
  #ifdef FANTASY
  if (fantasy > 0.0)
    c += vec3(0.9, 0.5, 0.8) * smoothstep(0.45, 0.85, layered(flat_ * 0.9 + 11.0)) * 0.3 * fantasy * smoothstep(0.0, 0.4, h);
  #endif
  #ifdef STARS
  if (stars > 0.0)
    c += stars * vec3(0.5, 0.55, 0.8) * smoothstep(0.5, 1.0, layered(flat_ * 0.8 + 20.0)) * 0.1 * smoothstep(0.0, 0.3, h);
  #endif
  c += discColour * smoothstep(0.99965, 0.99985, s);
  // Haze stands before the foot of the sky as before everything far.
  c = mix(c, fogOf(d), exp(-h * mix(45.0, 5.0, fogHeight)));
  // Nothing stands here: quick pictures are toned where alpha is above 0.
  steady = vec4(c, 0.0);
  firelit = flashlit = vec4(0.0, 0.0, 0.0, 1.0);
}`;

/**
 * A cell holds a star only if its luck reaches 0.86. With chances from 0 to 1, a star sits at most
 * 0.35 from the middle of its cell on each axis and is at most 0.14 in radius: 0.49 in all, so the
 * cell's edge at 0.5 never cuts it. Larger numbers here would slice stars.
 */
const movingSky = /* glsl */ `
precision highp float;
out vec4 colour;
in vec3 vDirection;
uniform float stars, aurora, time;
${noiseCode}
void main() {
  vec3 d = normalize(vDirection);
  float h = max(d.y, 0.0);
  vec3 c = vec3(0.0);
  if (stars > 0.0 && h > 0.0) {
    // Cells on the faces of a cube: stars of one size everywhere
    vec3 a = abs(d);
    float m = max(a.x, max(a.y, a.z));
    vec2 q = (a.y == m ? d.xz / m : a.x == m ? d.yz / m + 3.0 : d.xy / m + 7.0) * 70.0;
    vec2 id = floor(q);
    float luck = chance(id);
    vec2 off = fract(q) - 0.5 - (vec2(chance(id + 3.0), chance(id + 5.0)) - 0.5) * 0.7;
    float size = 0.05 + 0.09 * pow(chance(id + 9.0), 6.0);
    float light = step(0.86, luck) * smoothstep(size, 0.0, length(off)) * (0.3 + 1.6 * pow(chance(id + 11.0), 4.0));
    c += mix(vec3(1.0, 0.85, 0.7), vec3(0.7, 0.82, 1.0), chance(id + 2.0)) * light * (0.75 + 0.25 * sin(3.0 * time + 40.0 * luck)) * smoothstep(0.0, 0.25, h) * stars;
  }
  if (aurora > 0.0) {
    float bend = softChance(vec2(d.x * 2.0 + 0.03 * time, d.z * 2.0));
    float curtain = softChance(vec2(d.x * 5.0 + bend * 4.0 + 0.05 * time, d.z * 1.5 + 4.0));
    float rays = 0.65 + 0.35 * softChance(vec2((d.x + d.z * 0.3) * 34.0 + bend * 6.0, 0.4 * time));
    float band = smoothstep(0.1, 0.3, h) * (1.0 - smoothstep(0.35, 0.85, h)) * smoothstep(0.45, 0.8, curtain) * rays;
    c += mix(vec3(0.1, 0.9, 0.55), vec3(0.55, 0.25, 0.95), smoothstep(0.2, 0.7, h)) * band * aurora * 0.5;
  }
  colour = vec4(c, 1.0);
}`;

/**
 * Each name is a key of the uniforms and, in capitals, the define that the still shader asks for
 * with #ifdef. Aurora is absent because only the moving shader draws it.
 */
const parts = ["clouds", "storm", "fantasy", "stars"] as const;

/** The sky behind everything: what stands still is part of the kept picture, stars and northern lights move. */
export class SkyDome {
  readonly still: Mesh<SphereGeometry, ShaderMaterial>;
  readonly moving: Mesh;
  /**
   * The shaders hold on to these very entries, so change only what is in `value`; a replaced entry
   * would no longer reach them.
   */
  private readonly own = {
    discColour: { value: new Float32Array(3) },
    clouds: { value: 0 },
    storm: { value: 0 },
    fantasy: { value: 0 },
    stars: { value: 0 },
    aurora: { value: 0 },
    time: { value: 0 },
  };

  private readonly sparing: boolean;

  /** `sparing` leaves out what this sky doesn't have: a processor that draws would work it out for every pixel. */
  constructor(air: AirUniforms, sparing: boolean) {
    this.sparing = sparing;
    const shape = new SphereGeometry(1, 24, 16);
    // The spread copies references to the entries, not their values: later changes to the air's
    // values arrive here too.
    const uniforms = { ...air, ...this.own };
    const common = { glslVersion: GLSL3, side: BackSide, depthWrite: false, vertexShader, uniforms } as const;
    // All parts are in at first; an empty value is enough for #ifdef. Unless sparing, they stay
    // in, and the shader's own tests for strengths above 0 skip the work.
    const defines = Object.fromEntries(parts.map((part) => [part.toUpperCase(), ""]));
    this.still = new Mesh(shape, new ShaderMaterial({ ...common, defines, fragmentShader: stillSky }));
    this.moving = new Mesh(
      shape,
      new ShaderMaterial({
        ...common,
        fragmentShader: movingSky,
        transparent: true,
        blending: AdditiveBlending,
      }),
    );
    // Transparent things are drawn after opaque ones, whatever their order. Among the transparent
    // ones this goes early, so that those at the default order 0 blend over the stars.
    this.moving.renderOrder = -10;
    // The shader centres the spheres on the eye, but culling would test them at the mesh's place
    // and drop the sky whenever that is out of view.
    for (const mesh of [this.still, this.moving]) mesh.frustumCulled = false;
    // Drawn after the things before it, so that only free pixels are worked out
    this.still.renderOrder = 10;
  }

  get moves(): boolean {
    return this.moving.visible;
  }

  apply({ palette, sunLight }: Air): void {
    const { own } = this;
    const day = palette.sunPower > 0.5;
    const power = day ? 6 : 1.4;
    own.discColour.value.set([palette.sun.r * power, palette.sun.g * power, palette.sun.b * power]);
    // Without sunlight, in more than half a storm or behind nearly closed clouds there is no disc.
    // Clouds of exactly 0.9 still show it.
    if (sunLight.r + sunLight.g + sunLight.b < 0.0001 || palette.storm > 0.5 || palette.clouds > 0.9)
      own.discColour.value.fill(0);
    own.clouds.value = palette.clouds;
    own.storm.value = palette.storm;
    own.fantasy.value = palette.fantasy;
    own.stars.value = palette.stars;
    own.aurora.value = palette.aurora;
    // Has to follow the lines above, since it reads the strengths they set.
    if (this.sparing) this.leaveOut();
    // Faint stars of 0.02 or less aren't worth a second pass over the sky; any aurora is.
    this.moving.visible = palette.stars > 0.02 || palette.aurora > 0;
  }

  private leaveOut(): void {
    const { material } = this.still;
    for (const part of parts) {
      const name = part.toUpperCase();
      const isThere = this.own[part].value > 0;
      // `in` binds tighter than `===`, so this asks whether the define already matches the
      // strength. Going from 0.2 to 0.6 changes nothing here; going from 0 to 0.2 does.
      if (name in material.defines === isThere) continue;
      if (isThere) material.defines[name] = "";
      else delete material.defines[name];
      // Defines are built into the program, so a changed set needs a new one. Setting this on
      // every air would cost needless work.
      material.needsUpdate = true;
    }
  }

  tick(time: number): void {
    this.own.time.value = time;
  }

  dispose(): void {
    // Both meshes share this geometry, so it is freed once, but each has a material of its own.
    this.still.geometry.dispose();
    for (const mesh of [this.still, this.moving]) (mesh.material as ShaderMaterial).dispose();
  }
}
