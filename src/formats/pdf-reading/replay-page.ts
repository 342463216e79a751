/*
 * Turns a page's pdf.js operator list into a tree of parts in painting order: shapes, words,
 * pictures and groups. An operator either changes the graphics state or reads it to place a part
 * in the innermost open container. Outlines and clips are put into page space as they are read, so
 * a later change of the matrix doesn't touch them. What can't be told as a part becomes a range of
 * operators for the reader to draw, with the bounds it covers. The list has to be played in order,
 * since state, clips, text position and open groups carry over between operators.
 */
import { OPS } from "pdfjs-dist";
import { hexWithAlpha } from "../../base/colour.ts";
import { grownRect, intersection, rectContains, unionBounds } from "../../design/geometry.ts";
import type { BlendMode, Rect, VectorPath } from "../../design/records/index.ts";
import { pathBounds } from "../../design/vector-path.ts";
import { identity, type Matrix, matrixScale, multiplyMatrix } from "../shared/affine.ts";
import {
  type GraphicsState,
  type Ink,
  type ReaderFont,
  type Surroundings,
  startingState,
} from "./graphics-state.ts";
import { readOutline, rectOutline, uprightBox } from "./outlines.ts";
import type { Clip, Fill, Line, Part, PartGroup, Shape, Words } from "./parts.ts";
import type { PageOperators } from "./pdf-document.ts";
import { readRamp } from "./ramps.ts";
import { decodeMask, decodePicture, placePicture } from "./replay-pictures.ts";
import { goesOn, readLetters } from "./replay-text.ts";

/**
 * A group still being filled. Its start is the index of the operator that opened it, so that the
 * whole range can be left to the reader if its effects can't be kept.
 */
interface Container {
  readonly group: PartGroup;
  readonly start: number;
  /** Holds something that only the reader can draw */
  drawn: boolean;
}

/**
 * Indexed by the numbers that the operators carry, so the order matters: 1 gives "round" in both
 * lists.
 */
const caps = ["butt", "round", "square"] as const;
const joins = ["miter", "round", "bevel"] as const;

// biome-ignore lint/suspicious/noExplicitAny: the reader's operands have a shape for each operator
type Play = (...given: any[]) => void;

/** Plays what a page paints and notes it as parts. It draws nothing itself. */
export class PageReplay {
  /**
   * Replaced as a whole on each change and not altered in place, so a saved state can be kept by
   * reference.
   */
  state: GraphicsState;
  /** The place of the running operator in the page's list */
  private index = 0;
  /**
   * Shared by plain saves, forms and groups, so their ends have to come in the reverse order of
   * their beginnings.
   */
  private readonly saved: GraphicsState[] = [];
  /**
   * The first holds the page's own parts, and the last is the one that add and leaveToReader write
   * to.
   */
  private readonly containers: Container[];
  /**
   * One entry for each open marked content, true where it opened a container. Its end has no
   * operands, so this tells whether there is one to close.
   */
  private readonly marks: boolean[] = [];
  private readonly around: Surroundings;
  /**
   * The rule of a clip that has been asked for but not made: the next path brings the outline, and
   * paintPath uses the rule up.
   */
  private pendingClip: CanvasFillRule | null = null;
  /** Inside a mask of greys that is only drawn to be used later */
  private maskDepth = 0;
  /**
   * Places in the operator list, not operator numbers.
   */
  readonly maskOperators = new Set<number>();
  /**
   * Outlines of letters shown in a clipping text mode, gathered by show until the text ends.
   */
  private textClip: VectorPath[] = [];

  constructor(around: Surroundings, matrix: Matrix) {
    this.around = around;
    this.state = startingState(matrix, { box: around.page, shapes: [] });
    this.containers = [{ group: newGroup(this.state), start: 0, drawn: false }];
  }

  get parts(): readonly Part[] {
    return this.containers[0].group.children;
  }

  run({ fnArray, argsArray }: PageOperators): void {
    // The position is a field because leaveToReader, the groups and the mask record all note it
    // while an operator runs.
    for (this.index = 0; this.index < fnArray.length; this.index++)
      this.play(fnArray[this.index], (argsArray[this.index] ?? []) as never[]);
  }

  /**
   * Copies first, so states on the stack and those already read into a local variable keep their
   * old values.
   */
  private set(change: Partial<GraphicsState>): void {
    this.state = { ...this.state, ...change };
  }

  private save(): void {
    this.saved.push(this.state);
  }
  private restore(): void {
    // A restore without a save leaves the state as it is.
    this.state = this.saved.pop() ?? this.state;
  }

  /**
   * Looked up by operator number. An operator without an entry is passed over without a sign.
   */
  private readonly operators: Readonly<Record<number, Play>> = {
    [OPS.save]: () => this.save(),
    [OPS.restore]: () => this.restore(),
    [OPS.transform]: (...given) =>
      this.set({ matrix: multiplyMatrix(this.state.matrix, given as unknown as Matrix) }),
    [OPS.setLineWidth]: (value) => this.set({ lineWidth: value }),
    // A number outside the list falls back to the PDF default, here and for joins.
    [OPS.setLineCap]: (value) => this.set({ cap: caps[value] ?? "butt" }),
    [OPS.setLineJoin]: (value) => this.set({ join: joins[value] ?? "miter" }),
    [OPS.setMiterLimit]: (value) => this.set({ miterLimit: value }),
    [OPS.setDash]: (value) => this.set({ dash: value ?? [] }),
    [OPS.setGState]: (value) => this.setMany(value),
    [OPS.setFillRGBColor]: (value) => this.set({ fill: { color: value } }),
    [OPS.setStrokeRGBColor]: (value) => this.set({ stroke: { color: value } }),
    [OPS.setFillTransparent]: () => this.set({ fill: "none" }),
    [OPS.setStrokeTransparent]: () => this.set({ stroke: "none" }),
    [OPS.setFillColorN]: (...given) => this.set({ fill: this.patternInk(given) }),
    [OPS.setStrokeColorN]: (...given) => this.set({ stroke: this.patternInk(given) }),
    [OPS.clip]: () => {
      this.pendingClip = "nonzero";
    },
    [OPS.eoClip]: () => {
      this.pendingClip = "evenodd";
    },
    [OPS.constructPath]: (value, second) => this.paintPath(value, second?.[0]),
    [OPS.shadingFill]: (value) => this.paintShading(value),
    [OPS.paintFormXObjectBegin]: (value, second) => this.beginForm(value, second),
    [OPS.paintFormXObjectEnd]: () => this.restore(),
    [OPS.beginGroup]: (value) => this.beginGroup(value),
    [OPS.endGroup]: () => this.endGroup(),
    [OPS.beginMarkedContentProps]: (value, second) => this.beginMarked(value, second),
    [OPS.beginMarkedContent]: () => this.marks.push(false),
    [OPS.endMarkedContent]: () => {
      if (this.marks.pop()) this.closeContainer();
    },
    [OPS.beginText]: () => this.set({ textMatrix: identity, x: 0, y: 0, lineX: 0, lineY: 0 }),
    [OPS.endText]: () => this.cutByText(),
    [OPS.setCharSpacing]: (value) => this.set({ letterSpacing: value }),
    [OPS.setWordSpacing]: (value) => this.set({ wordSpacing: value }),
    [OPS.setHScale]: (value) => this.set({ stretch: value / 100 }),
    // Kept with its sign turned, so that nextLine can add it: a leading of 12 is stored as -12 and
    // moves the line down by 12.
    [OPS.setLeading]: (value) => this.set({ leading: -value }),
    [OPS.setTextRise]: (value) => this.set({ rise: value }),
    [OPS.setTextRenderingMode]: (value) => this.set({ textMode: value }),
    [OPS.setFont]: (value, second) =>
      this.set({ font: this.around.find(value) as ReaderFont | null, fontSize: second }),
    [OPS.setTextMatrix]: (value) =>
      this.set({ textMatrix: Array.from(value) as never, x: 0, y: 0, lineX: 0, lineY: 0 }),
    [OPS.moveText]: (value, second) => this.moveText(value, second),
    // The operand is already a signed move, so it is stored unturned: a move of (0, -14) makes the
    // next nextLine go down by 14 too.
    [OPS.setLeadingMoveText]: (value, second) => {
      this.set({ leading: second });
      this.moveText(value, second);
    },
    [OPS.nextLine]: () => this.moveText(0, this.state.leading),
    [OPS.showText]: (value) => this.show(value),
    // A mask of one solid pixel is a filled unit square, so it takes the way of paths and gets
    // their clipping and ink.
    [OPS.paintSolidColorImageMask]: () => this.paintPath(OPS.fill, unitSquare),
    [OPS.paintImageXObject]: (value) => this.paintPicture(this.around.find(value)),
    [OPS.paintInlineImageXObject]: (value) => this.paintPicture(value),
    [OPS.paintImageMaskXObject]: (value) => this.paintMask(value),
    // Repeated and grouped pictures aren't taken apart. Without bounds of their own they count as
    // covering the whole clip box.
    [OPS.paintImageXObjectRepeat]: () => this.leaveToReader(),
    [OPS.paintImageMaskXObjectRepeat]: () => this.leaveToReader(),
    [OPS.paintInlineImageXObjectGroup]: () => this.leaveToReader(),
    [OPS.paintImageMaskXObjectGroup]: () => this.leaveToReader(),
  };

  private play(operator: number, given: readonly never[]): void {
    // Inside a mask nothing is played, only noted. The depth counts nested groups: a mask with one
    // group inside goes 1, 2, 1, 0, and playing resumes after the last end.
    if (this.maskDepth) {
      this.maskOperators.add(this.index);
      if (operator === OPS.beginGroup) this.maskDepth += 1;
      // The end that brings the depth to 0 is swallowed here too, which is why beginGroup neither
      // saves nor opens a container for a mask.
      if (operator === OPS.endGroup) this.maskDepth -= 1;
    } else this.operators[operator]?.(...given);
  }

  /**
   * Applies the entries in their order, each on top of the one before. Keys that aren't listed
   * change nothing.
   */
  private setMany(entries: readonly (readonly [string, never])[]): void {
    for (const [key, value] of entries) {
      if (key === "LW") this.set({ lineWidth: value });
      else if (key === "LC") this.set({ cap: caps[value] ?? "butt" });
      else if (key === "LJ") this.set({ join: joins[value] ?? "miter" });
      else if (key === "ML") this.set({ miterLimit: value });
      else if (key === "D") this.set({ dash: value[0] });
      else if (key === "CA") this.set({ strokeAlpha: value });
      else if (key === "ca") this.set({ fillAlpha: value });
      else if (key === "BM") this.set({ blend: value === "source-over" ? "normal" : (value as BlendMode) });
      else if (key === "SMask") this.set({ masked: !!value });
      else if (key === "Font")
        this.set({ font: this.around.find(value[0]) as ReaderFont | null, fontSize: value[1] });
    }
  }

  private patternInk([sort, name, matrix]: readonly unknown[]): Ink {
    // Tilings and other patterns stay a mere marker, which fillOf turns into null, so whatever is
    // painted with them is left to the reader.
    if (sort !== "Shading") return "pattern";
    // Gradients are placed from the page's or form's base and not from the current matrix, so
    // transforms made since then don't move them.
    const space = matrix ? multiplyMatrix(this.state.base, matrix as Matrix) : this.state.base;
    const ramp = readRamp(this.around.find(name as string), space);
    return ramp ? { ramp } : "pattern";
  }

  add(part: Part): void {
    this.containers[this.containers.length - 1].group.children.push(part);
  }

  get last(): Part | undefined {
    return this.containers[this.containers.length - 1].group.children.at(-1);
  }

  /** The running operator as a picture, joined to the one before where nothing lies between them */
  leaveToReader(bounds: Rect = this.state.clip.box, first = this.index): void {
    const { blend, clip } = this.state;
    const container = this.containers[this.containers.length - 1];
    // Set before the bounds are tested, so even a hidden painting marks its container, and
    // endGroup may then leave the whole group to the reader.
    container.drawn = true;
    const seen = intersection(bounds, clip.box);
    if (!seen.w || !seen.h) return;
    const { last } = this;
    // Two neighbours can share one picture only while both blend normally, as another mode has to
    // meet what lies beneath it on its own. If operators 10 and 14 are both left and no part came
    // between them, one part covers 10 to 14.
    if (last?.kind === "drawn" && last.blend === "normal" && blend === "normal") {
      last.last = this.index;
      last.bounds = unionBounds([last.bounds, seen])!;
    } else this.add({ kind: "drawn", opacity: 1, blend, clip: null, first, last: this.index, bounds: seen });
  }

  private paintPath(operator: number, data: ArrayLike<number> | null): void {
    // Taken and cleared before anything can return, so an empty path also uses up the clip and it
    // can't reach a later path.
    const cuts = this.pendingClip;
    this.pendingClip = null;
    if (!data?.length) return;
    const outline = readOutline(data, this.state.matrix);
    const fills = fillOperators.includes(operator);
    const strokes = strokeOperators.includes(operator);
    // The path is painted before its clip is set: a path that does both is cut by the old clip,
    // not by itself.
    if (fills || strokes) {
      const isEvenOdd = evenOddOperators.includes(operator);
      const path: VectorPath = isEvenOdd ? { ...outline.path, fillRule: "evenodd" } : outline.path;
      this.paintShape(path, outline.bounds, fills, strokes);
    }
    if (!cuts) return;
    // An upright rectangle only shrinks the clip's box, which keeps later tests simple. Other
    // outlines join the list of shapes and bring their own fill rule.
    const box = uprightBox(outline);
    const path = { ...outline.path, fillRule: cuts };
    const { clip } = this.state;
    this.set({ clip: box ? cutToBox(clip, box) : cutToShape(clip, path) });
  }

  private paintShape(path: VectorPath, bounds: Rect, fills: boolean, strokes: boolean): void {
    const { state } = this;
    const fill = fills ? fillOf(state.fill, state.fillAlpha) : undefined;
    const line = strokes ? this.lineOf() : undefined;
    // Half of a line lies outside its path: a box 10 wide with a line of 4 covers 14.
    const reach = (line?.width ?? 0) / 2;
    const seen = {
      x: bounds.x - reach,
      y: bounds.y - reach,
      w: bounds.w + 2 * reach,
      h: bounds.h + 2 * reach,
    };
    // Null and undefined differ here: null means that there is paint no part can hold, undefined
    // that there is none. Null has to be tested first, or the check below would drop the shape.
    if (fill === null || line === null || state.masked) {
      this.leaveToReader(seen);
      return;
    }
    if (!fill && !line) return;
    const { box } = state.clip;
    // Touching edges count as outside, since nothing would show of the shape.
    const hidden = seen.x >= box.x + box.w || seen.y >= box.y + box.h;
    if (hidden || seen.x + seen.w <= box.x || seen.y + seen.h <= box.y) return;
    const clip = clipFor(state.clip, seen);
    // The opacity stays 1 because the alphas of fill and line, which may differ, are already in
    // their colours.
    const drawn: Shape = {
      kind: "shape",
      opacity: 1,
      blend: state.blend,
      clip,
      path,
      bounds: seen,
      ...(fill && { fill }),
      ...(line && { line }),
    };
    // Cutting the path itself works only for a filled upright box within a clip that is a mere
    // box. With a line, the cut would draw a new edge along the clip.
    const upright = clip && fill && !line && !clip.shapes.length && uprightBox({ path, bounds });
    if (!upright) {
      this.add(drawn);
      return;
    }
    // A box that is cut to a box is a smaller one.
    const left = intersection(upright, box);
    this.add({ ...drawn, clip: null, path: rectOutline(left), bounds: left });
  }

  /** Undefined where nothing would show, null for what only the reader can draw */
  private lineOf(): Line | undefined | null {
    const { stroke, strokeAlpha, lineWidth, cap, join, miterLimit, dash, matrix } = this.state;
    const fill = fillOf(stroke, strokeAlpha);
    // Passes both undefined and null on, so that callers can tell no line from one they can't
    // make.
    if (!fill) return fill;
    if ("ramp" in fill) return null;
    // The path is already in page space, so width and dashes have to be scaled to match. At a
    // scale of 1.5 a width of 2 becomes 3, while a width of 0 becomes the thinnest.
    const scale = matrixScale(matrix);
    // The thinnest line that a printer has
    const width = Math.max(lineWidth * scale, thinnest);
    const dashes = dash.map((length) => length * scale);
    return { color: fill.color, width, cap, join, miterLimit, dash: dashes };
  }

  /**
   * A shading has no outline and fills the clip, so the clip becomes the shape. Unlike a gradient
   * used as ink, it lies in the current matrix and not in the base.
   */
  private paintShading(name: string): void {
    const { state } = this;
    const ramp = readRamp(this.around.find(name), state.matrix);
    const fill = ramp && fillOf({ ramp }, state.fillAlpha);
    if (!fill || state.masked) {
      this.leaveToReader();
      return;
    }
    const { box, shapes } = state.clip;
    const shape = shapes.at(-1) ?? rectOutline(box);
    // The newest clip shape is used up as the path and only the others still cut it: of A and B, B
    // is filled and A remains. A clip without shapes needs no cutting, as its box is the path.
    const rest = shapes.length ? clipFor({ box, shapes: shapes.slice(0, -1) }, pathBounds(shape)) : null;
    this.add({ kind: "shape", opacity: 1, blend: state.blend, clip: rest, path: shape, bounds: box, fill });
  }

  private paintPicture(data: unknown): void {
    const { state, around } = this;
    const placed = placePicture(state.matrix);
    // Without a placement there are no bounds either, and leaveToReader falls back to the clip
    // box.
    if (state.masked || !placed) {
      this.leaveToReader(placed?.bounds);
      return;
    }
    const decoded = decodePicture(data);
    if (!decoded) {
      around.warnings.add("A picture in the file couldn't be decoded.");
      return;
    }
    const { ref: reference } = data as { readonly ref?: string };
    const clip = clipFor(state.clip, placed.bounds);
    this.add({
      kind: "picture",
      opacity: state.fillAlpha,
      blend: state.blend,
      clip,
      ...placed,
      pixels: decoded,
      ...(reference && { reference }),
    });
  }

  private paintMask(mask: { readonly data?: unknown }): void {
    const { state, around } = this;
    const placed = placePicture(state.matrix);
    // Made with an alpha of 1, as the state's alpha goes into the part's opacity below. In both
    // places it would count twice.
    const fill = fillOf(state.fill, 1);
    if (state.masked || !placed || !fill || "ramp" in fill) {
      this.leaveToReader(placed?.bounds);
      return;
    }
    // A string is the name under which the reader keeps the stencil; otherwise the operand holds
    // the bits itself.
    const decoded = decodeMask(typeof mask.data === "string" ? around.find(mask.data) : mask, fill.color);
    if (!decoded) {
      around.warnings.add("A picture in the file couldn't be decoded.");
      return;
    }
    const clip = clipFor(state.clip, placed.bounds);
    const opacity = state.fillAlpha;
    this.add({ kind: "picture", opacity, blend: state.blend, clip, ...placed, pixels: decoded });
  }

  /**
   * Saves here and is undone by the restore at the form's end. The form's own space becomes the
   * base, from which gradients inside it are placed.
   */
  private beginForm(matrix: Matrix | null, edge: readonly number[] | null): void {
    this.save();
    const own = matrix ? multiplyMatrix(this.state.matrix, matrix) : this.state.matrix;
    this.set({ matrix: own, base: own });
    if (edge) this.cutToEdge(edge);
  }

  /**
   * The extra matrix moves only the edge and doesn't enter the state. An edge that ends up turned
   * on the page cuts as a shape instead of a box.
   */
  private cutToEdge([left, bottom, right, top]: readonly number[], matrix = identity): void {
    const corners = [0, left, bottom, 1, right, bottom, 1, right, top, 1, left, top, 4];
    const outline = readOutline(corners, multiplyMatrix(this.state.matrix, matrix));
    const box = uprightBox(outline);
    const { clip } = this.state;
    this.set({ clip: box ? cutToBox(clip, box) : cutToShape(clip, outline.path) });
  }

  private beginGroup(group: {
    readonly smask?: unknown;
    readonly bbox?: readonly number[];
    readonly matrix?: Matrix | null;
    readonly isolated?: boolean;
  }): void {
    if (group.smask) {
      this.maskDepth = 1;
      return;
    }
    // Saved before the inner values are set, so that endGroup finds the outer blend, mask and clip
    // again.
    this.save();
    const { state } = this;
    this.containers.push({
      group: { ...newGroup(state), opacity: state.fillAlpha, isolated: !!group.isolated },
      start: this.index,
      drawn: state.masked,
    });
    // The group carries the outer alpha and blend as a whole. Its children start afresh, or an
    // alpha of 0.5 would act on them and on the group, leaving 0.25.
    this.set({ fillAlpha: 1, strokeAlpha: 1, blend: "normal", masked: false });
    if (group.bbox) this.cutToEdge(group.bbox, group.matrix ?? identity);
  }

  private endGroup(): void {
    // An end without a beginning must not close the page's own container.
    if (this.containers.length < 2) return;
    const { group, start, drawn } = this.closeContainer();
    // From here on the state is the one outside the group, so its clip and mask decide what
    // happens to the result.
    this.restore();
    const isPlain = group.opacity >= 1 && group.blend === "normal";
    const [only] = group.children;
    // An effect on the whole group can't be shared between parts and a picture, so the range from
    // the group's beginning to this operator becomes one picture and its children are dropped.
    // Without such an effect, they can stand side by side.
    if (drawn && !(isPlain && !this.state.masked)) this.leaveToReader(this.state.clip.box, start);
    else if (isPlain && !group.children.some(({ blend }) => blend !== "normal")) {
      // A group without effects isn't needed. One whose children blend is kept, as they would
      // otherwise mix with what lies below the group.
      for (const part of group.children) this.add(part);
    } else if (group.children.length === 1 && only.blend === "normal" && !hasTwoPaints(only))
      this.add({ ...only, opacity: only.opacity * group.opacity, blend: group.blend });
    else if (group.children.length) this.add(group);
  }

  private beginMarked(tag: string, properties: unknown): void {
    const found = tag === "OC" ? this.around.contentGroup(properties) : null;
    // Noted for every marked content, also where no container opens, so that ends match their
    // beginnings.
    this.marks.push(!!found);
    if (!found) return;
    const group: PartGroup = {
      ...newGroup(this.state),
      blend: "normal",
      name: found.name,
      hidden: found.hidden,
    };
    // Added to its parent at once and filled afterwards, while a transparency group is only added
    // at its end. It has to come before the push, or the group would become its own child.
    this.add(group);
    this.containers.push({ group, start: this.index, drawn: false });
  }

  private closeContainer(): Container {
    const closed = this.containers.pop()!;
    // Passed outwards, so an outer group with effects learns of something drawn at any depth
    // within it.
    if (closed.drawn) this.containers[this.containers.length - 1].drawn = true;
    return closed;
  }

  private moveText(x: number, y: number): void {
    // Counts from the start of the line and not from the end of the shown text: from a line
    // starting at 10, a move of 5 gives 15, however far the letters went.
    const [lineX, lineY] = [this.state.lineX + x, this.state.lineY + y];
    this.set({ lineX, lineY, x: lineX, y: lineY });
  }

  private show(glyphs: readonly unknown[]): void {
    const { state } = this;
    if (!state.font || !state.fontSize) return;
    const letters = readLetters(state, glyphs, this.around);
    // The position moves on even when nothing is painted, since invisible text still pushes what
    // follows it.
    this.set({ x: letters.x, y: letters.y });
    // The third bit asks for clipping and the lower two for the paint: 0 fills, 1 strokes, 2 does
    // both and 3 neither. Mode 6 thus fills, strokes and clips.
    if (state.textMode & 4) this.textClip.push(...letters.glyphs.map(({ outline }) => outline));
    const mode = state.textMode & 3;
    const { bounds } = letters;
    if (mode === 3 || !bounds) return;
    const fill = mode === 1 ? undefined : fillOf(state.fill, state.fillAlpha);
    const line = mode === 0 ? undefined : this.lineOf();
    if (letters.isDrawing || fill === null || line === null || state.masked) {
      this.leaveToReader(bounds);
      return;
    }
    if (!fill && !line) return;
    const words: Words = {
      kind: "words",
      opacity: 1,
      blend: state.blend,
      clip: clipFor(state.clip, bounds),
      ...letters,
      ...(fill && { fill }),
      ...(line && { line }),
    };
    const { last } = this;
    // Only the glyphs are added. The first words keep their size, font and paint, which goesOn has
    // found to match.
    if (last?.kind === "words" && goesOn(last, words)) last.glyphs.push(...words.glyphs);
    else this.add(words);
  }

  private cutByText(): void {
    if (!this.textClip.length) return;
    // All letters go into one path, because each further clip shape cuts the ones before: two
    // letters apart as two shapes would leave nothing.
    const path = { contours: this.textClip.flatMap(({ contours }) => contours) };
    this.textClip = [];
    this.set({ clip: cutToShape(this.state.clip, path) });
  }
}

/**
 * In page units, as it is compared with the width after scaling.
 */
const thinnest = 0.25;
/**
 * In the space of the matrix, which gives it its size and place on the page.
 */
const unitSquare = [0, 0, 0, 1, 1, 0, 1, 1, 1, 1, 0, 1, 4];
/**
 * Compared with the first operand of constructPath, which tells how the path is painted. Operators
 * that do both stand in this list and in the next.
 */
const fillOperators: readonly number[] = [
  OPS.fill,
  OPS.eoFill,
  OPS.fillStroke,
  OPS.eoFillStroke,
  OPS.closeFillStroke,
  OPS.closeEOFillStroke,
  OPS.rawFillPath,
];
const strokeOperators: readonly number[] = [
  OPS.stroke,
  OPS.closeStroke,
  OPS.fillStroke,
  OPS.eoFillStroke,
  OPS.closeFillStroke,
  OPS.closeEOFillStroke,
];
const evenOddOperators: readonly number[] = [OPS.eoFill, OPS.eoFillStroke, OPS.closeEOFillStroke];

/**
 * endGroup keeps the group around such a part instead of folding opacity and blend into it, as its
 * fill and line overlap.
 */
const hasTwoPaints = (part: Part): boolean =>
  (part.kind === "shape" || part.kind === "words") && !!part.fill && !!part.line;

/**
 * Makes a new list of children each time, since containers fill it in place.
 */
const newGroup = ({ blend }: GraphicsState): PartGroup => ({
  kind: "group",
  opacity: 1,
  blend,
  clip: null,
  children: [],
});

/**
 * Both cuts return a new clip and leave the given one alone, as saved states and finished parts
 * may still hold it.
 */
const cutToBox = ({ box, shapes }: Clip, other: Rect): Clip => ({ box: intersection(box, other), shapes });
const cutToShape = ({ box, shapes }: Clip, path: VectorPath): Clip => ({ box, shapes: [...shapes, path] });

/** Null where it cuts nothing off */
const clipFor = (clip: Clip, seen: Rect): Clip | null =>
  !clip.shapes.length && rectContains(grownRect(clip.box, 0.5), seen) ? null : clip;

/** Undefined where nothing would show, null for what only the reader can draw */
export function fillOf(ink: Ink, alpha: number): Fill | undefined | null {
  // Tested before the alpha, so even a fully transparent pattern is left to the reader.
  if (ink === "pattern") return null;
  if (ink === "none" || alpha <= 0) return undefined;
  if ("color" in ink) return { color: hexWithAlpha(ink.color, alpha) };
  // Copies the stops, so the alpha doesn't get into the ramp that the state still holds.
  const stops = ink.ramp.stops.map((stop) => ({ ...stop, color: hexWithAlpha(stop.color, alpha) }));
  return { ramp: { ...ink.ramp, stops } };
}

const paintingOperators = new Set<number>([
  OPS.showText,
  OPS.shadingFill,
  OPS.paintImageXObject,
  OPS.paintInlineImageXObject,
  OPS.paintImageMaskXObject,
  OPS.paintSolidColorImageMask,
  OPS.paintImageXObjectRepeat,
  OPS.paintImageMaskXObjectRepeat,
  OPS.paintInlineImageXObjectGroup,
  OPS.paintImageMaskXObjectGroup,
]);

/** Whether leaving the operator out changes nothing but the picture */
export function isPainting({ fnArray, argsArray }: PageOperators, index: number): boolean {
  const operator = fnArray[index];
  // A path that ends without paint may still set a clip, so leaving it out could change what comes
  // after.
  if (operator === OPS.constructPath) return argsArray[index]?.[0] !== OPS.endPath;
  return paintingOperators.has(operator);
}
