/*
 * Grades are kept as stills in the project's gallery and put back on clips from there. Grabbing
 * stores a copy of the current clip's grade together with a small JPEG of the film's picture. A
 * click on a tile, Paste and the button for the whole source then share one edit, which gives each
 * target clip its own copy of the grade. Stills change through named edits of the project, while
 * the copied grade is only state of this component and is gone once it unmounts.
 */
import { useState } from "react";
import { Button, notify, PanelSection } from "../../../../kit/index.ts";
import { cloneGrade } from "../../../engine/looks/grade/looks-catalog.ts";
import { updateClips } from "../../../model/operations/changes.ts";
import type { ClipGrade, GalleryStill } from "../../../model/records/grade.ts";
import { newKivoId } from "../../../model/records/ids.ts";
import { type KivoEditor, useKivo, useProject } from "../../editor/context.ts";
import { gradableClips } from "../../editor/graded-clip.ts";
import { useGraded, useGrading } from "../grading.ts";

/** Pixels */
const width = 160;

/** The film as it looks now, without the split screen */
function smallPicture({ player, history }: KivoEditor): string {
  const canvas = document.createElement("canvas");
  const { width: wide, height: high } = history.doc;
  // The height follows the film's shape: 1920 by 1080 gives 160 by 90. At least one row is kept,
  // even for an extremely wide film.
  Object.assign(canvas, { width, height: Math.max(1, Math.round((width * high) / wide)) });
  const { compare } = player;
  // The comparison is set aside only for the copy. It has to be back before invalidate, so that
  // the next drawing has the split screen again.
  player.compare = null;
  player.copyPicture(canvas.getContext("2d")!);
  player.compare = compare;
  player.invalidate();
  return canvas.toDataURL("image/jpeg", 0.7);
}

/** Grades that were kept with a picture, for other clips */
export function GallerySection() {
  const editor = useKivo();
  const { graded } = useGrading();
  const stills = useProject(({ gallery }) => gallery);
  const grade = useGraded(({ clip }) => clip?.grade);
  const media = useGraded(({ clip }) => clip?.media);
  const [copied, copy] = useState<ClipGrade | null>(null);

  const apply = (given: ClipGrade, clips: ReadonlySet<string>) =>
    editor.change(
      (project) => updateClips(project, clips, (clip) => ({ ...clip, grade: cloneGrade(given) })),
      "Apply grade",
    );
  /** The selected ones, else the one in work; sound that is selected along has no colours. */
  const targets = () => {
    const { selection } = editor.state.get();
    const selected = gradableClips(editor.history.doc).filter(({ id }) => selection.has(id));
    const { clip } = graded.get();
    // With nothing gradable selected this is the one clip in work; without that either, the set is
    // empty and no clip is named to the edit.
    return new Set((selected.length ? selected : clip ? [clip] : []).map(({ id }) => id));
  };

  const grab = () => {
    if (!grade) return notify("Grade the clip first, then grab a still.");
    const thumb = smallPicture(editor);
    editor.change(({ gallery, ...project }) => {
      // The number comes from the present count, so names can repeat: after one of three stills is
      // removed, the next is "Still 3" again. Keys and removal therefore go by id.
      const name = `Still ${gallery.length + 1}`;
      const still: GalleryStill = { id: newKivoId("g"), name, grade: cloneGrade(grade), thumb };
      return { ...project, gallery: [...gallery, still] };
    }, "Grab still");
  };
  const remove = (id: string) =>
    editor.change(
      (project) => ({ ...project, gallery: project.gallery.filter((still) => still.id !== id) }),
      "Remove still",
    );
  const applyToSource = () => {
    const { clip } = graded.get();
    // The clip in work is left out because it has this grade already.
    const others = gradableClips(editor.history.doc).filter(
      (other) => other.media === media && other.id !== clip?.id,
    );
    // The button is disabled without a grade, which is why it can be taken as present here.
    apply(grade!, new Set(others.map(({ id }) => id)));
    notify("Applied to every clip from this source", "success");
  };

  return (
    <PanelSection title="Gallery" icon="image" id="kivo-gallery">
      <div className="acts">
        <Button kind="quiet" onClick={grab}>
          Grab still
        </Button>
        <Button
          kind="quiet"
          disabled={!grade}
          onClick={() => {
            copy(grade!);
            notify("Grade copied");
          }}
        >
          Copy
        </Button>
        <Button kind="quiet" disabled={!copied} onClick={() => apply(copied!, targets())}>
          Paste
        </Button>
        <Button kind="quiet" disabled={!grade || media === undefined} onClick={applyToSource}>
          Apply to all clips from this source
        </Button>
      </div>
      <div className="tiles" data-arrows>
        {stills.map((still) => (
          <button
            type="button"
            key={still.id}
            title="Click to apply to the selected clips · right-click to remove"
            onClick={() => apply(still.grade, targets())}
            onContextMenu={(event) => {
              event.preventDefault();
              remove(still.id);
            }}
            onKeyDown={(event) => {
              // Other keys pass through, so Enter and Space still press the button.
              if (event.key !== "Delete" && event.key !== "Backspace") return;
              event.preventDefault();
              // Handlers further up must not act on the same key press as well.
              event.stopPropagation();
              remove(still.id);
            }}
          >
            {/* Whoever made the project file wrote this address. */}
            {still.thumb.startsWith("data:image/") ? (
              <img src={still.thumb} alt="" draggable={false} />
            ) : (
              <span />
            )}
            {still.name}
          </button>
        ))}
      </div>
    </PanelSection>
  );
}
