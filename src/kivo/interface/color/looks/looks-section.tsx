/*
 * Offers the catalogue's looks as tiles that can be tried and applied. Pointing at a tile mounts a
 * preview, which hands the player a changed project and leaves the real one alone. Only a click
 * edits the grade, after the preview has been taken down.
 */
import { type CSSProperties, useEffect, useState } from "react";
import { notify, PanelSection } from "../../../../kit/index.ts";
import { applyLookToNode, type GradeLook, looksCatalog } from "../../../engine/looks/grade/looks-catalog.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import { useKivo, useProject } from "../../editor/context.ts";
import { useGraded, useGrading, withNode } from "../grading.ts";
import { lookSwatch } from "./look-swatch.ts";

/**
 * Worked out once when the module loads, as the swatches depend on the catalogue alone.
 */
const swatches = looksCatalog.map((look) => ({
  look,
  style: { "--stops": lookSwatch(look) } as CSSProperties,
}));

/** Ready-made settings for the node: shown while the pointer is on one, taken by a click */
export function LooksSection() {
  const { graded, setNode } = useGrading();
  const [shown, show] = useState<GradeLook | null>(null);
  return (
    <PanelSection title="Looks" icon="sparkle" id="kivo-looks">
      <p>Hover to preview on the viewer; click to apply to the selected node.</p>
      <div className="tiles" data-arrows>
        {swatches.map(({ look, style }) => (
          <button
            type="button"
            key={look.name}
            onPointerEnter={() => show(look)}
            onPointerLeave={() => show(null)}
            onClick={() => {
              if (!graded.get().clip) return notify("Pick a clip first.");
              // Undo right after the click has to show what it does.
              show(null);
              setNode((node) => applyLookToNode(node, look), `Look: ${look.name}`);
            }}
          >
            <i style={style} />
            {look.name}
          </button>
        ))}
      </div>
      {shown && <Preview look={shown} />}
    </PanelSection>
  );
}

/** Shows the film with the look on, whatever Undo or the playhead make of the film meanwhile. */
function Preview({ look }: { readonly look: GradeLook }) {
  const { player } = useKivo();
  // The whole project is watched, so that any change to it builds the preview anew instead of
  // leaving an outdated film in the player.
  const project = useProject((film) => film);
  const id = useGraded(({ clip }) => clip?.id);
  const grade = useGraded((graded) => graded.grade);
  const node = useGraded((graded) => graded.node.id);
  useEffect(() => {
    // Without a clip there is nothing to override, and so nothing to clean up.
    if (id === undefined) return;
    const tried = withNode(grade, node, (old) => applyLookToNode(old, look));
    player.override = updateClip(project, id, { grade: tried });
    player.invalidate();
    // React runs this before the effect runs again and when the tile is left, so no override
    // outlasts the look it was made for.
    return () => {
      player.override = null;
      player.invalidate();
    };
  }, [player, project, id, grade, node, look]);
  return null;
}
