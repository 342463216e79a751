/*
 * Shows the transitions by group and adds the clicked one to a cut. Dragging a tile carries the
 * transition id instead. A cut is known by the clip that begins there, so choosing one means
 * choosing a clip, whose id then serves both the change and the selection of the new transition.
 */
import { Icon, notify } from "../../../../kit/index.ts";
import { TRANSITIONS } from "../../../model/catalogs/transitions.ts";
import { outgoingClip, setTransition } from "../../../model/operations/changes.ts";
import { openClips, playheadOf } from "../../commands/reach.ts";
import { type KivoEditor, useKivo } from "../../editor/context.ts";
import { dragTypes } from "../../timeline/drag-types.ts";
import { LookPicture } from "../look-pictures/look-picture.tsx";
import { groupsOf, Tile, TileGroup } from "../tiles.tsx";

export function TransitionsBin() {
  const editor = useKivo();
  return (
    <div className="bin vm3-scroller">
      {groupsOf(TRANSITIONS).map(([group, transitions]) => (
        <TileGroup key={group} name={group}>
          {transitions.map(({ id, name }) => (
            <Tile
              key={id}
              name={name}
              title={`${name} — drag onto a cut, or click to add at the nearest cut`}
              drag={{ type: dragTypes.transition, id }}
              onClick={() => addTransition(editor, id)}
            >
              <LookPicture kind="transition" id={id}>
                <Icon name="transition" size={16} />
              </LookPicture>
            </Tile>
          ))}
        </TileGroup>
      ))}
    </div>
  );
}

/** On the cut of a selected clip, else on the one nearest the playhead */
function addTransition(editor: KivoEditor, type: string): void {
  const project = editor.history.doc;
  const { selection } = editor.state.get();
  const frame = playheadOf(editor);
  // A clip counts as a cut if outgoingClip finds a partner for it.
  const cuts = openClips(project).filter((clip) => outgoingClip(project, clip));
  // With the playhead at 50, a cut at 60 beats one at 30. Without cuts, `nearest` is undefined.
  const [nearest] = cuts.toSorted((a, b) => Math.abs(a.start - frame) - Math.abs(b.start - frame));
  // If several selected clips have a cut, the first in the order of `cuts` is taken.
  const target = cuts.find(({ id }) => selection.has(id)) ?? nearest;
  if (!target) {
    notify("Put two clips side by side on a track, then add a transition between them.");
    return;
  }
  // One second in whole frames: 29.97 fps gives 30.
  const length = Math.round(project.fps);
  editor.change((now) => setTransition(now, target.id, { type, length }), "Add transition");
  editor.state.patch({ selectedTransition: target.id });
}
