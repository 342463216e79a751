import { projectField } from "./project-fields.ts";
import { type AudioFx, createAudioFx } from "./records/audio-effects.ts";
import { type KivoClip, newClip } from "./records/clip.ts";
import { createTitle3D, defaultShape, defaultSolid, defaultText } from "./records/contents.ts";
import {
  type ClipGrade,
  createGrade,
  createGradeCurves,
  createGradeNode,
  createGradeQualifier,
  createGradeWindow,
  type GalleryStill,
  type GradeCurves,
  type GradeNode,
} from "./records/grade.ts";
import { defaultParticles } from "./records/particles.ts";
import {
  createMaster,
  createProject,
  createTrack,
  type KivoProject,
  type KivoTrack,
} from "./records/project.ts";
import { createTransform } from "./records/transform.ts";

const appName = "Vemble's Kivo";

/** Texts of clips, tracks and the like: most of them are the same the next time. */
const texts = new WeakMap<object, string>();

function textOf(record: object): string {
  const known = texts.get(record);
  if (known !== undefined) return known;
  const text = JSON.stringify(record);
  texts.set(record, text);
  return text;
}

/** The text of a project file. Fields that this version doesn't know are written as they came. */
export const serializeProject = (project: KivoProject): string => [...projectTexts(project)].join("");

/** The same text in small pieces, each made when it is asked for */
export function* projectTexts(project: KivoProject): Generator<string> {
  let before = "{";
  for (const [name, value] of Object.entries({ app: appName, ...project })) {
    const key = `${before}${JSON.stringify(name)}:`;
    if (isRecordList(value)) {
      yield `${key}[`;
      for (const [index, record] of value.entries()) yield index ? `,${textOf(record)}` : textOf(record);
      yield "]";
    } else {
      const text = JSON.stringify(value);
      if (text === undefined) continue;
      yield key + text;
    }
    before = ",";
  }
  yield "}";
}

const isRecordList = (value: unknown): value is readonly object[] =>
  Array.isArray(value) && value.every((entry) => entry instanceof Object);

/** Throws on a text that is no project; `serializeProject` gives the same text again for one that it wrote. */
export function parseProject(text: string): KivoProject {
  const file = soundFile(text);
  if (!file) throw new Error("That isn't a Vemble's Kivo project.");
  return {
    ...createProject(file.name, file.width, file.height, file.fps),
    ...file,
    master: { ...createMaster(), ...file.master, fx: completeAudioFx(file.master?.fx) },
    tracks: file.tracks.map(completeTrack),
    clips: file.clips.map(completeClip),
    media: file.media ?? [],
    markers: file.markers ?? [],
    gallery: (file.gallery ?? []).flatMap(completeStill),
  };
}

function soundFile(text: string): ProjectFile | null {
  try {
    const file: unknown = JSON.parse(text);
    return isProjectFile(file) ? (projectField(file) as ProjectFile) : null;
  } catch {
    return null;
  }
}

type ProjectFile = Partial<KivoProject> & Pick<KivoProject, "version" | "tracks" | "clips">;

/** Lists and a few numbers must be what they are said to be: a rate of 0 or a text as length would hang the editor. */
function isProjectFile(file: unknown): file is ProjectFile {
  const { version, tracks, clips, width, height, fps } = (file ?? {}) as Partial<KivoProject>;
  return (
    version === 1 &&
    Array.isArray(tracks) &&
    Array.isArray(clips) &&
    [width, height, fps].every((value) => value === undefined || (Number.isFinite(value) && value > 0)) &&
    tracks.every((track) => track instanceof Object) &&
    clips.every((clip) => Number.isFinite(clip?.start) && Number.isFinite(clip?.length))
  );
}

/** The fields over the usual ones. What is of another kind counts as missing: one null would blank a whole panel. */
function complete<Fields extends object>(usual: Fields, given: Partial<Fields> | undefined): Fields {
  const fits = ([name, value]: [string, unknown]) =>
    !Object.hasOwn(usual, name) || kindOf(value) === kindOf(usual[name as keyof Fields]);
  return { ...usual, ...Object.fromEntries(Object.entries(given ?? {}).filter(fits)) };
}

const kindOf = (value: unknown): string =>
  Array.isArray(value) ? "list" : value === null ? "null" : typeof value;

const completeAudioFx = (fx: Partial<AudioFx> | undefined): AudioFx => complete(createAudioFx(), fx);

function completeTrack(track: KivoTrack): KivoTrack {
  return { ...complete(createTrack(track.kind, 1), track), fx: completeAudioFx(track.fx) };
}

/** What a clip of a kind can't be drawn without */
const contents = {
  text: defaultText,
  shape: defaultShape,
  solid: defaultSolid,
  particles: defaultParticles,
  title3d: createTitle3D,
} as const;

function completeClip(clip: KivoClip): KivoClip {
  const { kind } = clip;
  const content = Object.hasOwn(contents, kind) ? (kind as keyof typeof contents) : undefined;
  return {
    ...complete(newClip(kind, clip.track, clip.start, clip.length), clip),
    transform: complete(createTransform(), clip.transform),
    ...(content && { [content]: complete<object>(contents[content](), clip[content]) }),
    ...(clip.audioFx && { audioFx: completeAudioFx(clip.audioFx) }),
    ...(clip.grade && { grade: completeGrade(clip.grade) }),
  };
}

/** One without nodes changed nothing, and becomes one that can be worked on. */
function completeGrade(grade: ClipGrade): ClipGrade {
  const nodes = (Array.isArray(grade.nodes) ? grade.nodes : []).filter((node) => node instanceof Object);
  return nodes.length ? { ...grade, nodes: nodes.map(completeNode) } : createGrade();
}

const completeNode = (node: GradeNode): GradeNode => ({
  ...complete(createGradeNode(), node),
  curves: completeCurves(node.curves),
  qualifier: complete(createGradeQualifier(), node.qualifier),
  window: complete(createGradeWindow(), node.window),
});

function completeCurves(curves: Partial<GradeCurves> | undefined): GradeCurves {
  const isCurve = (points: unknown) =>
    Array.isArray(points) &&
    points.length > 0 &&
    points.every((point) => Array.isArray(point) && point.length === 2 && point.every(Number.isFinite));
  const sound = Object.entries(curves ?? {}).filter(([, points]) => isCurve(points));
  return { ...createGradeCurves(), ...Object.fromEntries(sound) };
}

const completeStill = (still: GalleryStill): readonly GalleryStill[] =>
  still?.grade instanceof Object
    ? [{ ...still, thumb: String(still.thumb ?? ""), grade: completeGrade(still.grade) }]
    : [];
