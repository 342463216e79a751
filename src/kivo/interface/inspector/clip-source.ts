/*
 * Lets the rows of the inspector read, write and animate the fields of one clip by name. Reads
 * look into the history's present document, and writes go through the editor's change, so
 * subscribers learn of them from the history. The source has one state of its own, the frame held
 * during a gesture, which reads, writes and the keyframe button share. withSpecial puts other
 * readers and writers in front of chosen fields and leaves the rest to the source.
 */
import { useMemo } from "react";
import { notify } from "../../../kit/index.ts";
import type { RowSource, RowValue } from "../../../pickers/rows/row.ts";
import { clipValueAt, hasKeyframeAt, removeKeyframe, setKeyframe } from "../../model/evaluation/keyframes.ts";
import { setValueAt, stillValue } from "../../model/evaluation/still-values.ts";
import { updateClip } from "../../model/operations/changes.ts";
import { isThereAt } from "../../model/operations/edges.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { createKey } from "../../model/records/look.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { type KivoEditor, useKivo } from "../editor/context.ts";

type Fields = Readonly<Record<string, unknown>>;

/** What a record is replaced by when one of its fields is set */
interface Part {
  read(clip: KivoClip): object | undefined;
  /**
   * Takes the whole record, not just the field that is new, and returns the part of the clip to
   * replace. "never" lets each entry name its own type of record, so withField has to cast.
   */
  write(clip: KivoClip, fields: never): Partial<KivoClip>;
}

/** "text:size" is the field `size` of the clip's text; a name without a colon is a path that can have keyframes. */
const parts: Readonly<Record<string, Part>> = {
  clip: { read: (clip) => clip, write: (_, fields) => fields },
  transform: { read: (clip) => clip.transform, write: (_, transform) => ({ transform }) },
  anim: {
    // A clip without animation reads as this full record, so setting one field stores the other
    // three with it.
    read: (clip) => clip.anim ?? { in: "none", out: "none", inLen: 15, outLen: 12 },
    write: (_, anim) => ({ anim }),
  },
  text: { read: (clip) => clip.text, write: (_, text) => ({ text }) },
  shape: { read: (clip) => clip.shape, write: (_, shape) => ({ shape }) },
  solid: { read: (clip) => clip.solid, write: (_, solid) => ({ solid }) },
  particles: { read: (clip) => clip.particles, write: (_, particles) => ({ particles }) },
  title3d: { read: (clip) => clip.title3d, write: (_, title3d) => ({ title3d }) },
  emitter: {
    read: (clip) => clip.particles?.emitter,
    // The emitter lies inside the particles, so their other fields are copied along; the clip must
    // have particles.
    write: (clip, emitter) => ({ particles: { ...clip.particles!, emitter } }),
  },
  key: { read: (clip) => clip.key ?? createKey(), write: (_, key) => ({ key }) },
};

/** Colours that are simply not there when there is none; all others are stored as an empty text then. */
const optionalColours: ReadonlySet<string> = new Set(["text:color2", "shape:fill2"]);

/** The fields of one clip for the rows of its inspector. Drags write at the frame at which they began. */
function clipSource(editor: KivoEditor, id: string): RowSource {
  const { history, player, change, gesture } = editor;
  // Looked up on each call, as edits replace the clip; undefined once it is deleted.
  const clipNow = () => history.doc.clips.find((clip) => clip.id === id);
  let held: number | null = null;
  const frame = () => held ?? Math.floor(player.currentFrame());
  const edit = (work: (clip: KivoClip) => KivoClip, name: string) =>
    change((project) => updateClip(project, id, work), name);

  return {
    changes: {
      subscribe: (listener) => {
        const ends = [
          history.subscribe(listener),
          // Only what moves follows the playhead.
          player.playhead.subscribe(() => Object.keys(clipNow()?.keys ?? {}).length && listener()),
        ];
        return () => {
          for (const end of ends) end();
        };
      },
    },
    read(field) {
      const clip = clipNow();
      if (!clip) return undefined;
      const [part, name] = field.split(":") as [string, string?];
      if (!name) return clipValueAt(clip, field, stillValue(clip, field), frame());
      return (parts[part]!.read(clip) as Fields | undefined)?.[name] as RowValue | undefined;
    },
    write(field, value, name) {
      const at = frame();
      edit((clip) => withField(clip, field, value, at), name);
    },
    gesture: {
      onStart() {
        // Held before the gesture starts and until it ends: a drag begun at 40 still writes to 40
        // when the playhead has reached 70.
        held = Math.floor(player.currentFrame());
        gesture.onStart();
      },
      onEnd() {
        held = null;
        gesture.onEnd();
      },
    },
    keys: {
      // With keyframes at 0 and 40 in a clip that starts at 0, frame 40 gives "on" and frame 20
      // "has".
      state(field) {
        const clip = clipNow();
        if (!clip?.keys[field]?.length) return "none";
        return hasKeyframeAt(clip, field, frame()) ? "on" : "has";
      },
      toggle(field) {
        const at = frame();
        const now = clipNow();
        if (!now) return;
        if (!isThereAt(now, at)) {
          notify("Move the playhead over the clip to set keyframes.");
          return;
        }
        // A new keyframe takes the value the clip has at this frame, so setting it does not make
        // the value jump there.
        edit(
          (clip) =>
            hasKeyframeAt(clip, field, at)
              ? removeKeyframe(clip, field, at)
              : setKeyframe(clip, field, at, clipValueAt(clip, field, stillValue(clip, field), at)),
          "Keyframe",
        );
      },
      go(field, way) {
        const clip = clipNow();
        // Those beyond a trimmed edge can't be seen.
        const frames = (clip?.keys[field] ?? [])
          .map(({ f }) => clip!.start + f)
          .filter((key) => isThereAt(clip!, key));
        const now = player.currentFrame();
        // Needs the keyframes in order of time, to find the nearest. The half frame skips the one
        // the playhead stands on: at 40.3 a keyframe at 40 is neither after 40.8 nor before 39.8.
        const next =
          way > 0 ? frames.find((key) => key > now + 0.5) : frames.findLast((key) => key < now - 0.5);
        if (next !== undefined) player.seek(next);
      },
    },
  };
}

function withField(clip: KivoClip, field: string, value: RowValue, frame: number): KivoClip {
  const [part, name] = field.split(":") as [string, string?];
  if (!name) return setValueAt(clip, field, frame, value as number);
  const { read, write } = parts[part]!;
  const stored = value === "none" && isColour(field) ? "" : value;
  // A copy, so the delete below leaves the record in the old document, which undo returns to, as
  // it was.
  const fields: Record<string, unknown> = { ...read(clip), [name]: stored };
  if (stored === "" && optionalColours.has(field)) delete fields[name];
  return { ...clip, ...write(clip, fields as never) };
}

/**
 * Only for colours does "none" mean no value; for "anim:in" it is a choice to be stored as it is.
 * ":stroke" must end the name, while ":fill" also matches "shape:fill2".
 */
const isColour = (field: string): boolean => /colou?r|:fill|:stroke$/i.test(field);

export function useClipSource(id: string): RowSource {
  const editor = useKivo();
  // The held frame lives in the source, so a new one on each render would lose it in mid-drag.
  return useMemo(() => clipSource(editor, id), [editor, id]);
}

/** The same source, with some fields that change more than one record */
export const withSpecial = (
  source: RowSource,
  editor: KivoEditor,
  special: Readonly<Record<string, (project: KivoProject, value: RowValue) => KivoProject>>,
  read: Readonly<Record<string, () => RowValue | undefined>> = {},
): RowSource => ({
  ...source,
  read: (field) => (read[field] ? read[field]() : source.read(field)),
  write(field, value, name) {
    // Special work gets the project and the value but no frame, and may change several records in
    // one change.
    const work = special[field];
    if (work) editor.change((project) => work(project, value), name);
    else source.write(field, value, name);
  },
});
