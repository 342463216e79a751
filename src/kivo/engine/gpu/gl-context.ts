import { drawsOnGraphicsCard, untilDrawn } from "../../../base/graphics-card.ts";

import { fullFrameVertex } from "./shaders.ts";

export interface ShaderProgram {
  prog: WebGLProgram;
  uniforms: Map<string, WebGLUniformLocation | null>;
}

type ShaderSource = string | (() => string);

/** Its parts are still being made, or nobody has asked yet whether they are sound. */
interface BegunProgram {
  readonly prog: WebGLProgram;
  readonly stages: readonly WebGLShader[];
}

/** A picture to draw into. Its first row is the lowest, colours are multiplied by alpha. */
export interface RenderTarget {
  readonly tex: WebGLTexture;
  readonly fbo: WebGLFramebuffer;
  readonly w: number;
  readonly h: number;
  /** Holds 16-bit floats, so values may leave 0..1 */
  readonly float: boolean;
}

/** One call, or some, of those that draw a picture */
interface Step {
  readonly run: () => void;
  /** The next one waits until it is drawn. */
  readonly draws: boolean;
}

export type UniformValue = number | boolean | readonly number[] | Float32Array;
export type Uniforms = { readonly [name: string]: UniformValue };
/** A name that ends in "3d" is a 3D texture. */
export type Textures = { readonly [name: string]: WebGLTexture };

/** Idle targets may hold this much; four passes at 4K fit in. */
const idleBytes = 160 * 1024 * 1024;

const bytesOf = (target: RenderTarget): number => target.w * target.h * (target.float ? 8 : 4);

/** The GPU as the compositor uses it: programs by name, passes over one quad, and a pool of targets. */
export class GlContext {
  readonly gl: WebGL2RenderingContext;
  /** Whether targets can hold floats here; else asking for one gives 8 bits. */
  readonly float: boolean;
  /** Without one, all is drawn by the processor: passes and hand-overs of frames are dear there. */
  readonly hasGraphicsCard: boolean;
  onLost: () => void = () => {};

  private readonly programs = new Map<string, ShaderProgram>();
  private readonly begun = new Map<string, BegunProgram>();
  /** Tells whether a program is ready without waiting for it, where the browser can */
  private readonly beside: { readonly COMPLETION_STATUS_KHR: number } | null;
  private readonly pool: RenderTarget[] = [];
  private readonly busy = new Set<RenderTarget>();
  private readonly idleReads: { readonly buffer: WebGLBuffer; readonly size: number }[] = [];
  /** What `inSteps` gathers; null while all is drawn at once */
  private steps: Step[] | null = null;
  private readonly quad: WebGLVertexArrayObject;
  private readonly buffer: WebGLBuffer;

  constructor(canvas: HTMLCanvasElement | OffscreenCanvas, options: { preserve?: boolean } = {}) {
    const gl = canvas.getContext("webgl2", {
      alpha: false,
      antialias: false,
      depth: false,
      stencil: false,
      premultipliedAlpha: true,
      preserveDrawingBuffer: options.preserve ?? false,
      powerPreference: "high-performance",
      desynchronized: false,
    }) as WebGL2RenderingContext | null;
    if (!gl)
      throw new Error(
        "The video editor draws with the graphics card, and it can't be reached. Turn on hardware acceleration in Settings, then start Vemble again.",
      );
    this.gl = gl;
    this.float = !!(
      gl.getExtension("EXT_color_buffer_float") ?? gl.getExtension("EXT_color_buffer_half_float")
    );
    gl.getExtension("OES_texture_float_linear");
    this.beside = gl.getExtension("KHR_parallel_shader_compile");
    this.hasGraphicsCard = drawsOnGraphicsCard(gl);
    canvas.addEventListener("webglcontextlost", (event: Event) => {
      event.preventDefault();
      this.onLost();
    });

    this.quad = gl.createVertexArray();
    this.buffer = gl.createBuffer();
    gl.bindVertexArray(this.quad);
    gl.bindBuffer(gl.ARRAY_BUFFER, this.buffer);
    gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 1, -1, -1, 1, 1, 1]), gl.STATIC_DRAW);
    gl.enableVertexAttribArray(0);
    gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0);
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
  }

  /** Nothing drawn from here on is seen: a new context on a new canvas has to take over. */
  get lost(): boolean {
    return this.gl.isContextLost();
  }

  /** The name alone is the key: the source counts at the first call. */
  program(name: string, fragment: ShaderSource, vertex?: string): ShaderProgram {
    const kept = this.programs.get(name);
    if (kept) return kept;
    const { gl } = this;
    const { prog, stages } = this.begin(name, fragment, vertex);
    this.begun.delete(name);
    const isSound = gl.getProgramParameter(prog, gl.LINK_STATUS) || this.lost;
    const logs = isSound
      ? []
      : [...stages.map((stage) => gl.getShaderInfoLog(stage)), gl.getProgramInfoLog(prog)];
    for (const stage of stages) gl.deleteShader(stage);
    if (!isSound) {
      gl.deleteProgram(prog);
      throw new Error(`Program ${name} failed: ${logs.filter(Boolean).join("\n")}`);
    }
    const program = { prog, uniforms: new Map() };
    this.programs.set(name, program);
    return program;
  }

  /** Has the program made beside the page. Until this answers true, `program` would wait for it. */
  prepare(name: string, fragment: ShaderSource, vertex?: string): boolean {
    if (this.programs.has(name) || !this.beside) return true;
    const { prog } = this.begin(name, fragment, vertex);
    return this.lost || this.gl.getProgramParameter(prog, this.beside.COMPLETION_STATUS_KHR);
  }

  private begin(name: string, fragment: ShaderSource, vertex = fullFrameVertex): BegunProgram {
    const running = this.begun.get(name);
    if (running) return running;
    const { gl } = this;
    const prog = gl.createProgram();
    const stages = [
      this.stage(gl.VERTEX_SHADER, vertex),
      this.stage(gl.FRAGMENT_SHADER, typeof fragment === "string" ? fragment : fragment()),
    ];
    for (const stage of stages) gl.attachShader(prog, stage);
    gl.bindAttribLocation(prog, 0, "p");
    gl.linkProgram(prog);
    const begun = { prog, stages };
    this.begun.set(name, begun);
    return begun;
  }

  private stage(type: number, source: string): WebGLShader {
    const { gl } = this;
    const shader = gl.createShader(type) as WebGLShader;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    return shader;
  }

  /**
   * Draws what `work` asks for step by step, each when the last one is finished: without a graphics card the page's
   * frames would wait for all of it.
   */
  inSteps(work: () => void): Promise<void> {
    const steps: Step[] = [];
    this.steps = steps;
    try {
      work();
    } finally {
      this.steps = null;
    }
    return this.take(steps);
  }

  private async take(steps: readonly Step[]): Promise<void> {
    for (const { run, draws } of steps) {
      run();
      if (draws) await this.finished();
    }
  }

  private step(run: () => void, draws = false): void {
    if (this.steps) this.steps.push({ run, draws });
    else run();
  }

  /** Makes the program current. Names that it doesn't have are left out. */
  use(program: ShaderProgram, uniforms: Uniforms, textures: Textures): void {
    this.step(() => this.useNow(program, uniforms, textures));
  }

  private useNow(program: ShaderProgram, uniforms: Uniforms, textures: Textures): void {
    const { gl } = this;
    gl.useProgram(program.prog);
    let unit = 0;
    for (const name in textures) {
      const at = this.location(program, name);
      if (!at) continue;
      gl.activeTexture(gl.TEXTURE0 + unit);
      gl.bindTexture(name.endsWith("3d") ? gl.TEXTURE_3D : gl.TEXTURE_2D, textures[name]);
      gl.uniform1i(at, unit);
      unit += 1;
    }
    for (const name in uniforms) {
      const at = this.location(program, name);
      if (at) this.setUniform(at, uniforms[name]);
    }
  }

  private location(program: ShaderProgram, name: string): WebGLUniformLocation | null {
    let at = program.uniforms.get(name);
    if (at === undefined) {
      at = this.gl.getUniformLocation(program.prog, name);
      program.uniforms.set(name, at);
    }
    return at;
  }

  private setUniform(at: WebGLUniformLocation, value: UniformValue): void {
    const { gl } = this;
    if (typeof value === "number" || typeof value === "boolean") gl.uniform1f(at, Number(value));
    else if (value.length === 2) gl.uniform2fv(at, value);
    else if (value.length === 3) gl.uniform3fv(at, value);
    else if (value.length === 4) gl.uniform4fv(at, value);
    else if (value.length === 16) gl.uniformMatrix4fv(at, false, value);
    else gl.uniform1fv(at, value);
  }

  draw(): void {
    this.step(() => {
      this.gl.bindVertexArray(this.quad);
      this.gl.drawArrays(this.gl.TRIANGLE_STRIP, 0, 4);
    }, true);
  }

  /** Lends a target with whatever was left in it. `release` gives it back. */
  target(w: number, h: number, float = false): RenderTarget {
    const width = Math.max(1, Math.round(w));
    const height = Math.max(1, Math.round(h));
    const deep = float && this.float;
    const idle = this.pool.findIndex((one) => one.w === width && one.h === height && one.float === deep);
    const target = idle >= 0 ? this.pool.splice(idle, 1)[0] : this.newTarget(width, height, deep);
    this.busy.add(target);
    return target;
  }

  private newTarget(w: number, h: number, float: boolean): RenderTarget {
    const { gl } = this;
    const tex = this.texture();
    gl.texStorage2D(gl.TEXTURE_2D, 1, float ? gl.RGBA16F : gl.RGBA8, w, h);
    const fbo = gl.createFramebuffer();
    gl.bindFramebuffer(gl.FRAMEBUFFER, fbo);
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, tex, 0);
    return { tex, fbo, w, h, float };
  }

  release(target: RenderTarget | null): void {
    if (target && this.busy.delete(target)) this.pool.push(target);
  }

  /** Does some work. Should it fail, the targets that it borrowed are given back all the same. */
  guard(work: () => void): void {
    const before = new Set(this.busy);
    try {
      work();
    } catch (error) {
      for (const target of [...this.busy]) if (!before.has(target)) this.release(target);
      throw error;
    }
  }

  /** Deletes idle targets, the longest idle first, until the rest fits. */
  trim(keepBytes = idleBytes): void {
    let held = this.pool.reduce((sum, target) => sum + bytesOf(target), 0);
    while (held > keepBytes) {
      const oldest = this.pool.shift() as RenderTarget;
      held -= bytesOf(oldest);
      this.destroy(oldest);
    }
  }

  private destroy({ tex, fbo }: RenderTarget): void {
    this.free(tex);
    this.step(() => this.gl.deleteFramebuffer(fbo));
  }

  /** Deletes the texture once all is drawn that has been asked for with it. */
  free(texture: WebGLTexture): void {
    this.step(() => this.gl.deleteTexture(texture));
  }

  /** What follows is drawn into the target, or without one into the canvas. */
  bind(target: RenderTarget | null, w = target?.w ?? 0, h = target?.h ?? 0): void {
    const { gl } = this;
    this.step(() => {
      gl.bindFramebuffer(gl.FRAMEBUFFER, target?.fbo ?? null);
      gl.viewport(0, 0, w, h);
    });
  }

  clear(r = 0, g = 0, b = 0, a = 0): void {
    this.blend(false);
    this.step(() => {
      this.gl.clearColor(r, g, b, a);
      this.gl.clear(this.gl.COLOR_BUFFER_BIT);
    });
  }

  /** On, what is drawn lies over what is there; off, it replaces it. */
  blend(on: boolean): void {
    this.step(() => (on ? this.gl.enable(this.gl.BLEND) : this.gl.disable(this.gl.BLEND)));
  }

  /**
   * Copies pixel by pixel, without a program: several times faster than a pass. Null is the canvas. `turned`, the lowest
   * row becomes the first.
   */
  copy(from: RenderTarget, to: RenderTarget | null, turned = false): void {
    const { gl } = this;
    const { w, h } = from;
    const [first, last] = turned ? [h, 0] : [0, h];
    this.step(() => {
      gl.bindFramebuffer(gl.READ_FRAMEBUFFER, from.fbo);
      gl.bindFramebuffer(gl.DRAW_FRAMEBUFFER, to?.fbo ?? null);
      gl.blitFramebuffer(0, 0, w, h, 0, first, w, last, gl.COLOR_BUFFER_BIT, gl.NEAREST);
    }, true);
  }

  /** A new 2D texture, bound, that is read smoothly and ends at its edges */
  texture(filter: number = this.gl.LINEAR): WebGLTexture {
    const { gl } = this;
    const tex = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, tex);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, filter);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, filter);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
    return tex;
  }

  /** Numbers for a program to look up: four floats an entry, not mixed between neighbours */
  dataTexture(data: Float32Array, w: number, h: number): WebGLTexture {
    const { gl } = this;
    const tex = this.texture(gl.NEAREST);
    this.plainUpload();
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA32F, w, h, 0, gl.RGBA, gl.FLOAT, data);
    return tex;
  }

  /** `size`³ entries of RGBA, red running fastest */
  lut3d(data: Float32Array, size: number): WebGLTexture {
    const { gl } = this;
    const tex = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_3D, tex);
    gl.texParameteri(gl.TEXTURE_3D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
    gl.texParameteri(gl.TEXTURE_3D, gl.TEXTURE_MAG_FILTER, gl.LINEAR);
    for (const side of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T, gl.TEXTURE_WRAP_R])
      gl.texParameteri(gl.TEXTURE_3D, side, gl.CLAMP_TO_EDGE);
    this.plainUpload();
    gl.texImage3D(gl.TEXTURE_3D, 0, gl.RGBA16F, size, size, size, 0, gl.RGBA, gl.FLOAT, data);
    return tex;
  }

  private plainUpload(): void {
    this.gl.pixelStorei(this.gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
    this.gl.pixelStorei(this.gl.UNPACK_FLIP_Y_WEBGL, false);
  }

  /** RGBA, lowest row first. Waits until everything before it is drawn. */
  readPixels(target: RenderTarget, x = 0, y = 0, w = target.w, h = target.h): Uint8Array {
    const { gl } = this;
    const pixels = new Uint8Array(w * h * 4);
    this.bind(target);
    gl.readPixels(x, y, w, h, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
    return pixels;
  }

  /** The same without holding up the page, into `pixels` if given; null when the context was lost meanwhile */
  async readLater(
    target: RenderTarget,
    pixels = new Uint8Array(target.w * target.h * 4),
  ): Promise<Uint8Array | null> {
    const { gl } = this;
    if (!this.hasGraphicsCard) await this.finished();
    if (this.lost) return null;
    const buffer = this.readBuffer(pixels.byteLength);
    gl.bindFramebuffer(gl.READ_FRAMEBUFFER, target.fbo);
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
    gl.readPixels(0, 0, target.w, target.h, gl.RGBA, gl.UNSIGNED_BYTE, 0);
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
    await this.finished();
    if (this.lost) return null;
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
    gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, pixels);
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
    this.idleReads.push({ buffer, size: pixels.byteLength });
    return pixels;
  }

  /** A buffer to read pictures through, used again: fresh memory for each costs about as much as the reading. */
  private readBuffer(size: number): WebGLBuffer {
    const { gl } = this;
    for (let idle = this.idleReads.pop(); idle; idle = this.idleReads.pop()) {
      if (idle.size === size) return idle.buffer;
      gl.deleteBuffer(idle.buffer);
    }
    const buffer = gl.createBuffer();
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
    gl.bufferData(gl.PIXEL_PACK_BUFFER, size, gl.STREAM_READ);
    return buffer;
  }

  /** Resolves once all that was asked for so far is drawn, without holding up the page. */
  finished(): Promise<void> {
    return untilDrawn(this.gl);
  }

  /** Frees everything at once. The canvas is dead afterwards. */
  dispose(): void {
    for (const target of [...this.pool, ...this.busy]) this.destroy(target);
    for (const { prog } of [...this.programs.values(), ...this.begun.values()]) this.gl.deleteProgram(prog);
    this.pool.length = 0;
    this.busy.clear();
    this.programs.clear();
    this.begun.clear();
    this.onLost = () => {};
    this.gl.getExtension("WEBGL_lose_context")?.loseContext();
  }
}
