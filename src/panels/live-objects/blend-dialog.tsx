/*
 * Edits the blend around the first selected layer, straight in the document. The blend is looked
 * up once on opening and then followed by its ids, so the controls show what the document holds.
 * Changes go through the steps shared with the inspector; Release and Expand commit the end of the
 * blend and close. Done merely closes, as the changes are already made.
 */
import { useState } from "react";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { blendAround, expandBlend, withBlend } from "../../design/live/blends.ts";
import { findArtboard } from "../../design/operations/find.ts";
import type { BlendSpec } from "../../design/records/index.ts";
import { Button, Modal, ProFooter, SegmentedControl, Slider } from "../../kit/index.ts";
import { useSteps } from "../inspector/steps.ts";
import "./live-objects.css";

const countings = [
  { value: "smooth", label: "Smooth colour" },
  { value: "steps", label: "Specified steps" },
] as const;

/** How many steps lie between the shapes of the selected blend */
export function BlendDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const steps = useSteps();
  // Kept in state so that a later change of the selection doesn't turn the dialog to another
  // blend.
  const [place] = useState(() => {
    const state = editor.state.get();
    const board = activeBoard(state);
    return { boardID: board.id, id: blendAround(board.layers, selectedLayers(state)[0])?.id ?? "" };
  });
  const board = useEditorState((state) => findArtboard(state.doc, place.boardID));
  const group = board?.layers.find(({ id }) => id === place.id);
  const spec = group?.blendSpec;
  // Shows nothing once the board or the blend is gone. The hooks stand above this return because
  // they must run on each render.
  if (!board || !spec) return null;

  const set = (patch: Partial<BlendSpec>) =>
    steps.change((doc) => {
      // Read from the document handed in rather than from the last render, so the patch keeps the
      // other settings as they are now. If the blend is missing there, the document goes back
      // unchanged.
      const now = findArtboard(doc, board.id)?.layers.find(({ id }) => id === group.id)?.blendSpec;
      return now ? withBlend(doc, board.id, group.id, { ...now, ...patch }) : doc;
    });
  const end = (expand: boolean) => {
    // Takes the history's document at the moment of the press; the flag alone tells Expand from
    // Release.
    editor.commit(expandBlend(editor.history.doc, board.id, group.id, expand));
    onClose();
  };

  return (
    <Modal
      title="Blend options"
      eyebrow="Steps between two shapes"
      className="vm3-repeat vm3-beside"
      onClose={onClose}
    >
      <div className="body">
        <SegmentedControl
          label="Counting"
          value={spec.smooth ? "smooth" : "steps"}
          options={countings}
          onChange={(counting) => set({ smooth: counting === "smooth" })}
        />
        {!spec.smooth && (
          <Slider
            {...steps.gesture}
            label="Steps"
            min={1}
            max={150}
            value={spec.steps}
            onChange={(count) => set({ steps: count })}
          />
        )}
        <p>
          Edit either end shape — move it, recolour it, reshape it — and the steps rebuild. Expand turns the
          steps into ordinary shapes.
        </p>
      </div>
      <ProFooter>
        <Button onClick={() => end(false)}>Release</Button>
        <Button onClick={() => end(true)}>Expand</Button>
        <Button kind="primary" onClick={onClose}>
          Done
        </Button>
      </ProFooter>
    </Modal>
  );
}
