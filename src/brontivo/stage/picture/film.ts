import {
  AddEquation,
  AlwaysDepth,
  CustomBlending,
  DepthTexture,
  FloatType,
  HalfFloatType,
  LinearFilter,
  NearestFilter,
  OneFactor,
  type PerspectiveCamera,
  type Texture,
  Vector2,
  Vector3,
  Vector4,
  type WebGLRenderer,
  WebGLRenderTarget,
} from "three";
import type { QualityTier } from "../../model/quality.ts";
import { FullScreen } from "./full-screen.ts";
import { readPixels } from "./read-pixels.ts";
import { createEdgeSmoother } from "./smooth-edges.ts";
import type { Steps } from "./steps.ts";

/** How the finished picture is toned */
export interface Grade {
  readonly multiply: readonly [number, number, number];
  readonly saturation: number;
  readonly lift: readonly [number, number, number];
  readonly vignette: number;
}

/** Lit steadily, by what flickers, and by flashes */
const lights = 3;

const target = (type: typeof HalfFloatType | typeof FloatType, count: number, depth: boolean) => {
  const made = new WebGLRenderTarget(4, 4, {
    count,
    type,
    depthBuffer: depth,
    minFilter: LinearFilter,
    magFilter: LinearFilter,
  });
  if (depth) {
    made.depthTexture = new DepthTexture(4, 4);
    made.depthTexture.minFilter = made.depthTexture.magFilter = NearestFilter;
  }
  return made;
};

/** A point of the picture; of the quick one itself, as bright as it would be shown in the frame: all but the sky */
const balanced = /* glsl */ `
#ifdef STILL
uniform vec3 balance;
vec3 shown(vec4 c) { return c.rgb * mix(vec3(1.0), balance, c.a); }
#else
vec3 shown(vec4 c) { return c.rgb; }
#endif
vec3 seen(sampler2D picture, vec2 at) { return shown(texture(picture, at)); }`;

/** Only the light that is there takes time: without flames one picture does. */
interface Lit {
  readonly steady: WebGLRenderTarget;
  readonly flickering: WebGLRenderTarget;
}

const lit = (type: typeof HalfFloatType | typeof FloatType, depth: boolean): Lit => ({
  steady: target(type, 1, depth),
  flickering: target(type, lights, depth),
});

/**
 * The kept picture and its development. What stands still is drawn into `quick` once, with its depth; refined, it is
 * the mean of many frames in `sum`. What moves is drawn over it in `frame`, frame by frame.
 */
export class Film {
  private readonly quicks = lit(HalfFloatType, true);
  readonly frame = target(HalfFloatType, 1, true);
  private readonly singles = lit(HalfFloatType, true);
  private readonly sums = lit(FloatType, false);
  /** One pixel each: how bright the quick picture is, how bright the mean, and one by the other */
  private readonly weights = [0, 1, 2].map(() => target(FloatType, 1, false));
  private readonly small = [0, 1, 2, 3].map(() => target(HalfFloatType, 1, false));
  private readonly renderer: WebGLRenderer;
  private readonly size = new Vector2(4, 4);
  /** How many frames the mean holds */
  samples = 0;
  /** Part of the sides of quick picture and frame that is used: moving ones have fewer pixels. */
  private share = 1;
  /** Nothing in the quick picture is lit by what flickers or flashes. */
  private isSteady = false;
  private smoothsAfter = false;
  /** The finished picture before its edges are smoothed; made when first needed */
  private finished: WebGLRenderTarget | null = null;
  private readonly smooth = createEdgeSmoother();

  /** With these the quick picture can be printed without a frame */
  private readonly still = { balance: { value: new Vector3(1, 1, 1) } };

  private readonly add = new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D one, two, three;
    layout(location = 0) out vec4 a;
    #ifdef FLICKER
    layout(location = 1) out vec4 b;
    layout(location = 2) out vec4 c;
    #endif
    // A single bright spark may not outshine all other frames.
    #ifdef BLURRED
    // Out of focus each frame has it elsewhere: it may be only as bright as what lies about it.
    float light(vec3 c) { return max(c.r, max(c.g, c.b)); }
    vec3 tamed(sampler2D picture) {
      vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
      vec3 c = texture(picture, vUv).rgb;
      float about = light(texture(picture, vUv + vec2(pixel.x, 0.0)).rgb) + light(texture(picture, vUv - vec2(pixel.x, 0.0)).rgb)
        + light(texture(picture, vUv + vec2(0.0, pixel.y)).rgb) + light(texture(picture, vUv - vec2(0.0, pixel.y)).rgb);
      return c * min(1.0, clamp(about / 3.0, 1.0, 4.0) / max(light(c), 0.001));
    }
    #else
    vec3 tamed(sampler2D picture) { return min(texture(picture, vUv).rgb, 24.0); }
    #endif
    void main() {
      a = vec4(tamed(one), 1.0);
      #ifdef FLICKER
      b = vec4(tamed(two), 1.0);
      c = vec4(tamed(three), 1.0);
      #endif
    }`,
    {
      one: { value: null as Texture | null },
      two: { value: null as Texture | null },
      three: { value: null as Texture | null },
    },
    {
      transparent: true,
      blending: CustomBlending,
      blendSrc: OneFactor,
      blendDst: OneFactor,
      blendEquation: AddEquation,
    },
  );

  private readonly gather = new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D quick0, quick1, quick2, sum0, sum1, sum2, depth;
    uniform vec3 balance;
    uniform vec4 way;
    uniform vec2 flicker, edge;
    uniform vec4 contact;
    out vec4 colour;
    float far(vec2 at) {
      float d = texture(depth, at).r * 2.0 - 1.0;
      return 2.0 * contact.z * contact.w / (contact.w + contact.z - d * (contact.w - contact.z));
    }
    /** Corners get less light: where the middle of two opposite neighbours lies nearer than the point between them */
    float corners(vec2 at) {
      float z = far(at);
      if (z > 60.0) return 0.0;
      float turn = 6.2832 * fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
      float sum = 0.0;
      for (int i = 0; i < 6; i++) {
        float a = turn + float(i) * 0.5236;
        float r = (0.1 + 0.5 * (float(i) + 0.5) / 6.0) * contact.y / z;
        vec2 off = vec2(cos(a) * float(textureSize(depth, 0).y) / float(textureSize(depth, 0).x), sin(a)) * r;
        float step_ = z - 0.5 * (far(clamp(at + off, vec2(0.0), edge)) + far(clamp(at - off, vec2(0.0), edge)));
        sum += smoothstep(0.01, 0.12, step_) * smoothstep(0.9, 0.3, step_);
      }
      return sum / 6.0;
    }
    void main() {
      vec2 at = min(vUv * way.x, edge);
      vec3 c = texture(quick0, at).rgb;
      #ifdef FLICKER
      c += texture(quick1, at).rgb * flicker.x + texture(quick2, at).rgb * flicker.y;
      #endif
      #ifdef CONTACT
      c *= 1.0 - contact.x * corners(at);
      #endif
      // The sky is as bright in both.
      if (texture(depth, at).r < 1.0) c *= balance;
      #ifdef MEAN
      vec3 m = texture(sum0, vUv).rgb;
      #ifdef FLICKER
      m += texture(sum1, vUv).rgb * flicker.x + texture(sum2, vUv).rgb * flicker.y;
      #endif
      c = mix(c, m * way.z, way.y);
      #endif
      colour = vec4(c, 1.0);
      gl_FragDepth = texture(depth, at).r;
    }`,
    {
      quick0: { value: null as Texture | null },
      quick1: { value: null as Texture | null },
      quick2: { value: null as Texture | null },
      sum0: { value: null as Texture | null },
      sum1: { value: null as Texture | null },
      sum2: { value: null as Texture | null },
      depth: { value: null as Texture | null },
      balance: this.still.balance,
      /** Used part of the quick picture, share of the mean, one over its frames */
      way: { value: new Vector4(1, 0, 1, 0) },
      edge: { value: new Vector2(1, 1) },
      flicker: { value: new Vector2(0, 0) },
      /** Strength for the quick picture, what a metre takes up at one metre, near and far plane */
      contact: { value: new Vector4(0, 1, 0.05, 2000) },
    },
    { depthTest: true, depthWrite: true, depthFunc: AlwaysDepth },
  );

  /** The mean of all but the sky, as the eye sees it: a flame doesn't outweigh the room. */
  private readonly weigh = new FullScreen(
    /* glsl */ `
    precision highp float;
    uniform sampler2D picture, depth;
    out vec4 colour;
    void main() {
      vec4 sum = vec4(0.0);
      for (int x = 0; x < 48; x++)
        for (int y = 0; y < 27; y++) {
          vec2 at = (vec2(x, y) + 0.5) / vec2(48.0, 27.0);
          if (texture(depth, at).r < 1.0) sum += vec4(sqrt(max(texture(picture, at).rgb, 0.0)), 1.0);
        }
      colour = vec4(sum.rgb / max(1.0, sum.a) + 1e-4, 1.0);
    }`,
    { picture: { value: null as Texture | null }, depth: { value: null as Texture | null } },
  );

  private readonly compare = new FullScreen(
    /* glsl */ `
    precision highp float;
    uniform sampler2D quick, mean;
    out vec4 colour;
    void main() {
      vec2 middle = vec2(0.5);
      vec3 share = texture(mean, middle).rgb / texture(quick, middle).rgb;
      colour = vec4(clamp(share * share, 0.35, 1.5), 1.0);
    }`,
    { quick: { value: null as Texture | null }, mean: { value: null as Texture | null } },
  );

  private readonly bright = new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D picture;
    uniform vec2 pixel, edge;
    uniform float share;
    out vec4 colour;
    ${balanced}
    vec3 glare(vec2 at) {
      vec3 c = min(seen(picture, min(at, edge)), 12.0);
      float l = max(c.r, max(c.g, c.b));
      return c * smoothstep(1.0, 2.2, l);
    }
    void main() {
      vec2 at = vUv * share;
      colour = vec4((glare(at + pixel) + glare(at - pixel) + glare(at + pixel * vec2(1, -1)) + glare(at + pixel * vec2(-1, 1))) * 0.25, 1.0);
    }`,
    {
      picture: { value: null as Texture | null },
      pixel: { value: new Vector2() },
      share: { value: 1 },
      edge: { value: new Vector2(1, 1) },
      ...this.still,
    },
  );

  private readonly blur = new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D picture;
    uniform vec2 along;
    out vec4 colour;
    void main() {
      vec3 c = texture(picture, vUv).rgb * 0.2;
      c += (texture(picture, vUv + along * 1.4).rgb + texture(picture, vUv - along * 1.4).rgb) * 0.22;
      c += (texture(picture, vUv + along * 3.3).rgb + texture(picture, vUv - along * 3.3).rgb) * 0.13;
      c += (texture(picture, vUv + along * 5.2).rgb + texture(picture, vUv - along * 5.2).rgb) * 0.05;
      colour = vec4(c, 1.0);
    }`,
    { picture: { value: null as Texture | null }, along: { value: new Vector2() } },
  );

  /** Both together, so that each pixel of the whole picture has to read one of them only */
  private readonly join = new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D near, far;
    out vec4 colour;
    void main() { colour = vec4(texture(near, vUv).rgb * 0.16 + texture(far, vUv).rgb * 0.14, 1.0); }`,
    { near: { value: null as Texture | null }, far: { value: null as Texture | null } },
  );

  private readonly develop = new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D picture, glare;
    uniform vec3 multiply, lift;
    uniform vec2 tone, edge;
    uniform float share;
    out vec4 colour;
    ${balanced}
    // Film: shadows with some weight, and a soft shoulder, so that lamps and snow keep their colour
    vec3 curve(vec3 x) {
      return (x * (x * 0.22 + 0.03) + 0.002) / (x * (x * 0.22 + 0.30) + 0.06) - 0.002 / 0.06;
    }
    void main() {
      #ifdef WHOLE
      vec3 c = shown(texelFetch(picture, ivec2(vUv * vec2(textureSize(picture, 0))), 0));
      #else
      vec3 c = seen(picture, min(vUv * share, edge));
      #endif
      c += texture(glare, vUv).rgb;
      c = max(c, 0.0) * multiply + lift * 0.25;
      c = max(mix(vec3(dot(c, vec3(0.2126, 0.7152, 0.0722))), c, tone.x), 0.0);
      vec2 off = vUv - 0.5;
      c *= 1.0 - tone.y * smoothstep(0.25, 0.85, length(off * vec2(1.0, 0.8)) * 1.25);
      c = curve(c * 1.7) / curve(vec3(9.0));
      // sRGB as near as a tenth of a step: roots take a processor half as long as powers.
      vec3 root = sqrt(max(c, 0.0));
      c = mix(c * 12.92, 0.833766 * root + 0.298095 * sqrt(root) - 0.055323 * c - 0.076899, step(0.0031308, c));
      float l = dot(c, vec3(0.3, 0.59, 0.11));
      // In the dark the eye sees few colours.
      c = mix(vec3(l), c, 0.72 + 0.34 * smoothstep(0.0, 0.22, l));
      c = (c - 0.5) * 1.03 + 0.505;
      // Less than a step of eight bits, against bands in the sky
      c += (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5) / 200.0;
      #ifdef SMOOTHED
      // What finds the edges reads brightness alone.
      colour = vec4(c, dot(c, vec3(0.3, 0.59, 0.11)));
      #else
      colour = vec4(c, 1.0);
      #endif
    }`,
    {
      picture: { value: null as Texture | null },
      glare: { value: null as Texture | null },
      multiply: { value: new Vector3(1, 1, 1) },
      lift: { value: new Vector3() },
      /** Saturation and vignette */
      tone: { value: new Vector2(1, 0.2) },
      share: { value: 1 },
      edge: { value: new Vector2(1, 1) },
      ...this.still,
    },
  );

  constructor(renderer: WebGLRenderer) {
    this.renderer = renderer;
    // Adding up whole numbers of frames takes floats that blend.
    renderer.getContext().getExtension("EXT_float_blend");
    for (const each of this.weights) each.setSize(1, 1);
  }

  /** How bright a quick frame's things are shown, so that they are as bright as refined ones */
  get balance(): Vector3 {
    return this.gather.uniforms.balance.value;
  }

  /**
   * A quick frame knows nothing of the light that walls and corners keep off, and would be brighter than the refined
   * picture. Finds out by how much, with a quick frame in the light that such frames have from now on.
   */
  async weighQuick(draw: (target: WebGLRenderTarget) => void): Promise<void> {
    const { renderer, weigh, compare, frame, weights, balance } = this;
    const [quick, mean, ratio] = weights as [WebGLRenderTarget, WebGLRenderTarget, WebGLRenderTarget];
    const before = balance.clone();
    this.drawQuick(draw);
    weigh.uniforms.picture.value = frame.texture;
    weigh.uniforms.depth.value = frame.depthTexture;
    balance.set(1, 1, 1);
    this.compose(0, 1, 0);
    weigh.draw(renderer, quick);
    this.compose(1, 1, 0);
    weigh.draw(renderer, mean);
    balance.copy(before);
    compare.uniforms.quick.value = quick.texture;
    compare.uniforms.mean.value = mean.texture;
    compare.draw(renderer, ratio);
    const share = new Float32Array(4);
    await readPixels(renderer, ratio, share);
    balance.fromArray(share);
  }

  /** What stands still, as it was last drawn */
  get quick(): WebGLRenderTarget {
    return this.of(this.quicks);
  }

  private get pictures(): WebGLRenderTarget[] {
    return [this.quicks, this.singles, this.sums].flatMap((each) => Object.values(each));
  }

  private of({ steady, flickering }: Lit): WebGLRenderTarget {
    return this.isSteady ? steady : flickering;
  }

  /** Smooth edges in quick pictures too: by several samples a pixel, or in the finished picture */
  smoothEdges(way: QualityTier["antialias"]): void {
    this.smoothsAfter = way === "fxaa";
    const samples = way === "msaa" ? 4 : 0;
    if (this.quick.samples === samples) return;
    for (const picture of Object.values(this.quicks)) {
      picture.samples = samples;
      picture.dispose();
    }
  }

  /** Parts of the quick picture can be drawn anew by themselves. */
  get takesPatches(): boolean {
    return !this.quick.samples;
  }

  /** How many pixels of the quick picture are used */
  get used(): readonly [width: number, height: number] {
    return [Math.round(this.width * this.share), Math.round(this.height * this.share)];
  }

  get width(): number {
    return this.size.x;
  }

  get height(): number {
    return this.size.y;
  }

  resize(width: number, height: number): void {
    if (this.size.x === width && this.size.y === height) return;
    this.size.set(width, height);
    for (const each of [this.frame, ...this.pictures]) each.setSize(width, height);
    this.small.forEach((each, index) => {
      const by = index < 2 ? 4 : 16;
      each.setSize(Math.max(1, Math.round(width / by)), Math.max(1, Math.round(height / by)));
    });
    this.samples = 0;
  }

  /** Draws what stands still, with fewer pixels while it moves. `isSteady` says that no light flickers or flashes. */
  shootQuick(draw: (target: WebGLRenderTarget) => void, share: number, isSteady: boolean): void {
    this.share = share;
    if (isSteady !== this.isSteady) for (const picture of this.pictures) picture.dispose();
    this.isSteady = isSteady;
    this.samples = 0;
    this.drawQuick(draw);
  }

  private drawQuick(draw: (target: WebGLRenderTarget) => void): void {
    this.keepToShare(this.quick);
    draw(this.quick);
  }

  private keepToShare(picture: WebGLRenderTarget): void {
    const [width, height] = this.used;
    picture.viewport.set(0, 0, width, height);
    picture.scissor.set(0, 0, width, height);
    picture.scissorTest = this.share < 1;
  }

  /** The last pixel of the used part */
  private edge(to: Vector2): void {
    to.set(this.share - 0.5 / this.width, this.share - 0.5 / this.height);
  }

  /** Draws one more frame for the mean. */
  drawSample(draw: (target: WebGLRenderTarget) => void): void {
    draw(this.of(this.singles));
  }

  /** Adds that frame to the mean. `isBlurred` says that the eye moves within its lens between frames. */
  addSample(isBlurred: boolean): void {
    const { renderer, add, singles, sums } = this;
    const [single, sum] = [this.of(singles), this.of(sums)];
    if (this.samples === 0) {
      renderer.setRenderTarget(sum);
      renderer.setClearColor(0, 0);
      renderer.clear(true, false, false);
    }
    const [one, two = null, three = null] = single.textures;
    add.include("FLICKER", !this.isSteady);
    add.include("BLURRED", isBlurred);
    add.uniforms.one.value = one!;
    add.uniforms.two.value = two;
    add.uniforms.three.value = three;
    add.draw(renderer, sum);
    this.samples++;
  }

  /** Darkens corners of the quick picture; the refined one has true shadows there. */
  setContact(strength: number, { near, far, projectionMatrix }: PerspectiveCamera): void {
    this.gather.uniforms.contact.value.set(strength, projectionMatrix.elements[5]! / 2, near, far);
  }

  /** Only a steadily lit quick picture is there: nothing has to be put together before it is printed. */
  get isBare(): boolean {
    return this.isSteady && !this.samples && this.gather.uniforms.contact.value.x === 0;
  }

  /**
   * Puts the kept picture together in `frame`, with its depth, so that what moves can be drawn over it. `refined` is
   * the share of the mean: it fades in.
   */
  compose(refined: number, fire: number, flash: number): void {
    const { uniforms } = this.gather;
    this.gather.include("FLICKER", !this.isSteady);
    this.gather.include("CONTACT", uniforms.contact.value.x > 0);
    this.gather.include("MEAN", this.samples > 0 && refined > 0);
    const [quick0, quick1 = null, quick2 = null] = this.quick.textures;
    const [sum0, sum1 = null, sum2 = null] = this.of(this.sums).textures;
    uniforms.quick0.value = quick0!;
    uniforms.quick1.value = quick1;
    uniforms.quick2.value = quick2;
    uniforms.sum0.value = sum0!;
    uniforms.sum1.value = sum1;
    uniforms.sum2.value = sum2;
    uniforms.depth.value = this.quick.depthTexture;
    uniforms.way.value.set(this.share, this.samples ? refined : 0, 1 / Math.max(1, this.samples), 0);
    this.edge(uniforms.edge.value);
    uniforms.flicker.value.set(fire, flash);
    this.keepToShare(this.frame);
    this.gather.draw(this.renderer, this.frame);
  }

  /**
   * Lets bright things glare, and develops the frame, or the quick picture, onto the canvas or into a picture; upside
   * down for who reads its pixels, since the lowest row comes first.
   */
  *print(
    grade: Grade,
    onto: WebGLRenderTarget | null,
    { texture } = this.frame,
    isUpsideDown = false,
  ): Steps {
    const { renderer, bright, join, develop, small } = this;
    for (const pass of [bright, develop]) {
      pass.include("STILL", texture === this.quick.texture);
      pass.uniforms.share.value = this.share;
      this.edge(pass.uniforms.edge.value);
    }
    bright.uniforms.picture.value = texture;
    bright.uniforms.pixel.value.set(1 / this.width, 1 / this.height);
    bright.draw(renderer, small[0]!);
    this.soften(small[0]!, small[1]!, 1);
    // The wide glare starts from the narrow one.
    this.soften(small[0]!, small[3]!, 1, small[2]!);
    join.uniforms.near.value = small[0]!.texture;
    join.uniforms.far.value = small[2]!.texture;
    join.draw(renderer, small[1]!);
    develop.include("WHOLE", this.share === 1);
    develop.uniforms.picture.value = texture;
    develop.uniforms.glare.value = small[1]!.texture;
    develop.uniforms.multiply.value.set(...grade.multiply);
    develop.uniforms.lift.value.set(...grade.lift);
    develop.uniforms.tone.value.set(grade.saturation, grade.vignette);
    // The mean of many frames is smooth by itself.
    const smooths = this.smoothsAfter && !this.samples;
    develop.include("SMOOTHED", smooths);
    develop.include("UPSIDE_DOWN", isUpsideDown && !smooths);
    this.smooth.include("UPSIDE_DOWN", isUpsideDown);
    if (!smooths) {
      develop.draw(renderer, onto);
      return;
    }
    this.finished ??= new WebGLRenderTarget(4, 4, { depthBuffer: false });
    this.finished.setSize(this.width, this.height);
    develop.draw(renderer, this.finished);
    yield;
    this.smooth.uniforms.picture.value = this.finished.texture;
    this.smooth.uniforms.pixel.value.set(1 / this.width, 1 / this.height);
    this.smooth.draw(renderer, onto);
  }

  private soften(from: WebGLRenderTarget, between: WebGLRenderTarget, by: number, to = from): void {
    const { blur, renderer } = this;
    blur.uniforms.picture.value = from.texture;
    blur.uniforms.along.value.set(by / between.width, 0);
    blur.draw(renderer, between);
    blur.uniforms.picture.value = between.texture;
    blur.uniforms.along.value.set(0, by / to.height);
    blur.draw(renderer, to);
  }

  dispose(): void {
    for (const each of [this.frame, ...this.pictures, ...this.small, ...this.weights]) {
      each.depthTexture?.dispose();
      each.dispose();
    }
    this.finished?.dispose();
    for (const pass of [
      this.add,
      this.smooth,
      this.gather,
      this.weigh,
      this.compare,
      this.bright,
      this.blur,
      this.join,
      this.develop,
    ])
      pass.dispose();
  }
}
