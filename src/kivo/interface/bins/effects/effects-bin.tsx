/*
 * Lists the effects by group as tiles and puts them to use in two ways. A click on a tile adds
 * that effect to the selected clips, while the large button lays a new adjustment clip over the
 * film at the playhead. Both paths change the project through the editor and end with the
 * inspector on its effects tab.
 */
import { Icon, notify } from "../../../../kit/index.ts";
import { createEffect, EFFECTS, type EffectDef } from "../../../model/catalogs/effects.ts";
import { findFreeTrack, updateClips } from "../../../model/operations/changes.ts";
import { newClip } from "../../../model/records/clip.ts";
import { editedClips, idsOf, playheadOf } from "../../commands/reach.ts";
import { type KivoEditor, useKivo } from "../../editor/context.ts";
import { dragTypes } from "../../timeline/drag-types.ts";
import { addToFilm, placeClip, toEndOfFilm } from "../adding.ts";
import { LookPicture } from "../look-pictures/look-picture.tsx";
import { groupsOf, Tile, TileGroup } from "../tiles.tsx";
import { effectIcon } from "./effect-icons.ts";

export function EffectsBin() {
  const editor = useKivo();
  return (
    <div className="bin vm3-scroller">
      <button type="button" className="big-drop" onClick={() => addAdjustment(editor)}>
        <Icon name="adjust" size={20} />
        <b>Add an adjustment layer</b>
        <span>Effects and colour on it apply to every track beneath, for as long as it lasts.</span>
      </button>
      {groupsOf(EFFECTS).map(([group, effects]) => (
        <TileGroup key={group} name={group}>
          {effects.map((effect) => (
            <Tile
              key={effect.id}
              name={effect.name}
              title={effect.note ?? `${effect.name} — drag onto a clip or click to add to the selection`}
              drag={{ type: dragTypes.effect, id: effect.id }}
              onClick={() => addEffect(editor, effect)}
            >
              <LookPicture kind="effect" id={effect.id}>
                <Icon name={effectIcon(effect)} size={20} />
              </LookPicture>
            </Tile>
          ))}
        </TileGroup>
      ))}
      <p className="hint">
        Effects stack in order in the inspector. Put an <b>adjustment clip</b> above several clips to affect
        them all at once.
      </p>
    </div>
  );
}

function addAdjustment(editor: KivoEditor): void {
  const frame = playheadOf(editor);
  addToFilm(editor, "adjustment layer", "effects", (project) => {
    // At 30 frames a second, in a film of 300 frames, a playhead at 100 gives 200 frames, up to
    // the end. At 290 only 10 would be left, so the clip gets five seconds, which is 150 frames.
    const length = toEndOfFilm(project, frame);
    const found = findFreeTrack(project, "video", frame, length);
    const clip = newClip("adjustment", found.track, frame, length, { name: "Adjustment layer" });
    // The clip must go into found.project and not into the project passed in, since found.track
    // belongs to the project that findFreeTrack hands back.
    return placeClip(found.project, clip);
  });
}

function addEffect(editor: KivoEditor, effect: EffectDef): void {
  // In a mixed selection the audio clips are passed over and the others get the effect. If only
  // audio is selected, the notice appears as if nothing were.
  const clips = editedClips(editor).filter(({ kind }) => kind !== "audio");
  if (!clips.length) {
    notify("Select a clip first (or drag the effect onto one).");
    return;
  }
  // One change covers all the clips. createEffect runs anew for each of them, so each clip gets an
  // effect from its own call, placed after those it already has.
  editor.change(
    (project) =>
      updateClips(project, idsOf(clips), (clip) => ({
        ...clip,
        effects: [...clip.effects, createEffect(effect)],
      })),
    `Add ${effect.name}`,
  );
  editor.state.patch({ inspectorTab: "effects" });
}
