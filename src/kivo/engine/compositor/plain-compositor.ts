import type { KivoClip } from "../../model/records/clip.ts";
import type { ClipGrade } from "../../model/records/grade.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { cameraDistance, cropInLayer, type RoomySize } from "../geometry/layer-geometry.ts";
import { changesColoursAlone, gradeStep, textOfGrade } from "../looks/grade/grade.ts";
import { layerSteps } from "../looks/looks.ts";
import { mixOf } from "../looks/plain-transitions.ts";
import type { ContentProvider, FrameSource, PixelBytes } from "../pictures.ts";
import type { Compositor } from "./compositor.ts";
import {
  backgroundOf,
  enlargement,
  type FramePlan,
  type PlannedClip,
  type PlannedLayer,
  type PlannedTransition,
  pictureLookOf,
  sizeInFrame,
} from "./frame-plan.ts";
import {
  aloneInFrame,
  bytesOf,
  drawLayers,
  type FramePlace,
  isExact,
  levelOf,
  mixPictures,
  type Placed,
  pixelOnPixel,
  resized,
  settled,
} from "./lay-pictures.ts";
import { type LineOptions, lineOf } from "./line.ts";

/** A clip's picture with its size in project pixels */
interface Seen {
  readonly source: FrameSource;
  readonly size: RoomySize;
}

/** As it was placed in the last frame; the picture is kept once it rests. */
interface Rested {
  readonly key: string;
  readonly placed?: Placed;
}

/** What a clip's picture depended on when it was last asked for, and the picture once it rests */
interface Worked {
  readonly look: readonly unknown[];
  seen?: Seen | null;
}

/** A table of all colours takes as long as some frames: it is made for grades that show for longer than so many. */
const worthTable = 60;
/** Tables of 64 MB */
const mostTables = 2;

/**
 * Draws the frames that need no program of a graphics card: films, stills, titles and shapes that lie straight over each
 * other, and plain dissolves. Where there is no card this is quicker, and doesn't wait for what else the window draws. What effects make of a
 * resting picture, and grades of each colour, is asked of the card once.
 */
export class PlainCompositor {
  private readonly project: KivoProject;
  private readonly sources: ContentProvider;
  private readonly card: () => Compositor;
  /** By source: pictures as bytes, each half as large as the one before */
  private readonly pictures = new WeakMap<FrameSource["image"], { version: string; levels: PixelBytes[] }>();
  /** The others are by clip. */
  private readonly rested = new Map<string, Rested>();
  private readonly last = new Map<string, FrameSource>();
  private readonly worked = new Map<string, Worked>();
  private readonly graded = new Map<string, PixelBytes>();
  /** By what a grade does */
  private readonly tables = new Map<string, Uint32Array>();
  private readonly texts = new Map<ClipGrade, string>();
  /** What the grades of the frame that is drawn do: their tables stay. */
  private grades: ReadonlySet<string> = new Set();
  /** Memory of both pictures in each transition: several tracks may have one at the same time. */
  private halves: (readonly PixelBytes[])[] = [];

  constructor(project: KivoProject, sources: ContentProvider, card: () => Compositor) {
    this.project = project;
    this.sources = sources;
    this.card = card;
  }

  /** Draws the frame into the picture; false, with nothing drawn, when that takes a graphics card. */
  draw({ parts }: FramePlan, place: FramePlace, into: Uint8Array): boolean {
    if (!parts.every(isPlain)) return false;
    const clips = parts.flatMap((part) => (part.kind === "transition" ? [part.from, part.to] : [part]));
    this.forget(new Set(clips.map((planned) => planned?.clip.id)));
    this.grades = new Set(clips.map((planned) => this.textOf(planned?.clip.grade)));
    const transitions = parts.filter((part) => part.kind === "transition");
    this.halves = transitions.map((_, at) => this.halves[at] ?? []);
    const layers: Placed[] = [];
    // From the highest: titles tell soonest that they need the card.
    for (const part of parts.toReversed()) {
      const layer =
        part.kind === "transition"
          ? this.transition(part, place, transitions.indexOf(part))
          : this.layer(part, place);
      if (layer === null) return false;
      if (layer) layers.unshift(layer);
    }
    drawLayers(layers, backgroundOf(this.project), place, into);
    return true;
  }

  /** Undefined while the clip has no picture, null where it takes a graphics card */
  private layer(part: PlannedLayer, place: FramePlace): Placed | null | undefined {
    const { id } = part.clip;
    // Until the next picture is there, the last one stays.
    const source = part.source ?? this.last.get(id);
    if (!source) return undefined;
    this.last.set(id, source);
    const seen = this.seen(part, source, place);
    if (!seen) return null;
    const key = [seen.source.version, part.opacity, ...part.matrix, ...part.crop].join();
    const before = this.rested.get(id);
    const isSame = before?.key === key;
    const layer = (isSame && before.placed) || this.placed(part, seen, place);
    if (!layer) return null;
    const kept = isSame && !isExact(layer) ? settled(layer) : layer;
    this.rested.set(id, { key, ...(isSame && { placed: kept }) });
    return kept;
  }

  /** Both clips, each alone in the frame, as one picture */
  private transition(
    { from, to, spec, progress }: PlainTransition,
    place: FramePlace,
    at: number,
  ): Placed | null {
    const pictures: PixelBytes[] = [];
    for (const [i, part] of [from, to].entries()) {
      const layer = part && this.layer(part, place);
      if (part && layer === null) return null;
      pictures.push(aloneInFrame(layer ? [layer] : [], place, this.halves[at][i]));
    }
    this.halves[at] = pictures;
    mixPictures(pictures[0], pictures[1], mixOf(spec)!(progress));
    return pixelOnPixel(pictures[0]);
  }

  /** Frees the pictures of clips that aren't seen any more. */
  private forget(seen: ReadonlySet<string | undefined>): void {
    for (const kept of [this.rested, this.last, this.worked, this.graded])
      for (const id of kept.keys()) if (!seen.has(id)) kept.delete(id);
  }

  /** The clip's picture after all that is done to it; null while only the card has it */
  private seen(planned: PlannedLayer, source: FrameSource, place: FramePlace): Seen | null {
    const { project, sources } = this;
    const { clip, media, blur, matrix } = planned;
    const size = media ? sizeInFrame(project, clip, media, source) : source;
    const steps = layerSteps.filter((step) => step.needed(clip));
    const isPlain = blur <= 0 && !clip.masks.length;
    if (isPlain && !steps.length) return { source, size };
    const { across, down } = enlargement(project, matrix, size);
    if (isPlain && media?.kind === "video" && steps.every((step) => step === gradeStep)) {
      const scale = (Math.max(across, down) * place.w) / project.width;
      const image = this.gradedPicture(planned, source, size.w * scale);
      if (image) return { source: { ...source, image }, size };
    }
    const look = [...pictureLookOf(planned, sources), across, down];
    const before = this.worked.get(clip.id);
    if (!before?.look.every((value, i) => Object.is(value, look[i]))) {
      this.worked.set(clip.id, { look });
      return null;
    }
    if (before.seen === undefined) {
      const made = this.card().workedPicture(project, planned, sources, place.w);
      const version = `${source.version} worked ${clip.id}`;
      before.seen = made && { source: { image: made, ...made.size, version }, size: made.size };
    }
    return before.seen;
  }

  /**
   * A picture of a film in its grade, no wider than it is seen. Null where the grade looks at more than colours, and for
   * the few films that are see-through.
   */
  private gradedPicture({ clip }: PlannedLayer, source: FrameSource, seenWidth: number): PixelBytes | null {
    const { image } = source;
    const table = clip.grade && "data" in image && image.opaque && this.tableOf(clip, clip.grade);
    if (!table) return null;
    const share = Math.min(1, Math.max(0.05, seenWidth / image.width));
    const [width, height] = [image.width, image.height].map((length) =>
      Math.max(8, Math.round(length * share)),
    );
    const { data } = width === image.width ? image : resized(image, width, height);
    const before = this.graded.get(clip.id)?.data;
    const graded = before?.length === data.length ? before : new Uint8Array(data.length);
    const [from, to] = [data, graded].map(
      (bytes) => new Uint32Array(bytes.buffer, bytes.byteOffset, width * height),
    );
    for (let i = 0; i < from.length; i++) to[i] = table[from[i] & 0xffffff];
    const picture = { data: graded, width, height, opaque: true };
    this.graded.set(clip.id, picture);
    return picture;
  }

  private tableOf(clip: KivoClip, grade: ClipGrade): Uint32Array | null {
    const text = this.textOf(grade);
    const known = this.tables.get(text);
    if (known) return known;
    const alike = this.project.clips.filter((other) => this.textOf(other.grade) === text);
    const shown = alike.reduce((sum, { length }) => sum + length, 0);
    if (shown < worthTable || !changesColoursAlone(grade)) return null;
    if (this.tables.size === mostTables) {
      const unseen = [...this.tables.keys()].find((other) => !this.grades.has(other));
      if (unseen === undefined) return null;
      this.tables.delete(unseen);
    }
    const table = this.card().gradedColours(this.project, clip, this.sources);
    this.tables.set(text, table);
    return table;
  }

  private textOf(grade: ClipGrade | undefined): string {
    if (!grade) return "";
    const text = this.texts.get(grade) ?? textOfGrade(grade);
    this.texts.set(grade, text);
    return text;
  }

  /** Null where only a graphics card can place it */
  private placed(planned: PlannedLayer, { source, size }: Seen, { w, h }: FramePlace): Placed | null {
    const { project } = this;
    const { clip, matrix, crop, opacity } = planned;
    const near = 1 - matrix[14] / cameraDistance(project);
    const levels = this.levelsOf(source);
    if (near < 0.05 || !levels) return null;
    const line = (
      pixels: number,
      frame: number,
      scale: number,
      shift: number,
      length: number,
      rest: Pick<LineOptions, "length" | "stride" | "mirrored" | "cut">,
    ) =>
      lineOf({
        ...rest,
        pixels,
        scale: (frame * near) / pixels / scale / length,
        shift: 0.5 - ((frame * near) / 2 + shift) / scale / length,
      });
    const { flipH, flipV } = clip.transform;
    const [left, top, right, bottom] = cropInLayer(crop, size);
    const linesIn = ({ width, height }: PixelBytes) => ({
      columns: line(w, project.width, matrix[0], matrix[12], size.w, {
        ...{ length: width, stride: 4, mirrored: flipH, cut: [left, right] },
      }),
      rows: line(h, project.height, matrix[5], matrix[13], size.h, {
        ...{ length: height, stride: 4 * width, mirrored: flipV, cut: [top, bottom] },
      }),
    });
    const whole = { picture: levels[0], ...linesIn(levels[0]) };
    const step = Math.max(whole.columns.step, whole.rows.step);
    if (!source.still || step <= 1) return { ...whole, opacity };
    const level = Math.floor(Math.log2(step));
    const [larger, smaller] = [level, level + 1].map((wanted) => levelOf(levels, wanted));
    if (!larger || !smaller) return null;
    return {
      ...{ picture: larger, ...linesIn(larger), opacity },
      ...{ small: { picture: smaller, ...linesIn(smaller) }, share: step / 2 ** level - 1 },
    };
  }

  private levelsOf({ image, version }: FrameSource): PixelBytes[] | null {
    const known = this.pictures.get(image);
    if (known?.version === version) return known.levels;
    const picture = bytesOf(image);
    if (!picture || picture.width < 2 || picture.height < 2) return null;
    const levels = [picture];
    this.pictures.set(image, { version, levels });
    return levels;
  }
}

/** Both clips lie as other layers do, and are only added up. */
interface PlainTransition extends PlannedTransition {
  readonly from: PlannedLayer | null;
  readonly to: PlannedLayer | null;
}

const isPlain = (part: FramePlan["parts"][number]): part is PlannedLayer | PlainTransition =>
  part.kind === "transition"
    ? mixOf(part.spec) !== undefined && [part.from, part.to].every((clip) => !clip || isStraight(clip))
    : isStraight(part);

/** A layer that covers what is below, neither turned nor tilted */
const isStraight = (part: PlannedClip): part is PlannedLayer =>
  part.kind === "layer" &&
  part.clip.blend === "normal" &&
  [1, 2, 4, 6].every((at) => Math.abs(part.matrix[at]) < 1e-9);
