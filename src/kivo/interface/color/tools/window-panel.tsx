/*
 * Shows the controls for the window of a graded node: its shape, whether it is inverted, and two
 * tables of numbers for its place and size. The shape and the inversion are read with useGraded
 * and written by set, while the tables read and write through one shared source. The switch for
 * the handles belongs to the editor's state and not to the node, so it is patched there. With the
 * type "none" only the header is left.
 */
import { useMemo } from "react";
import { SegmentedControl, Switch } from "../../../../kit/index.ts";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import type { GradeWindow, GradeWindowType } from "../../../model/records/grade.ts";
import { useEditorState, useKivo } from "../../editor/context.ts";
import { nodeSource, useGraded, useGrading } from "../grading.ts";

const types: readonly { readonly value: GradeWindowType; readonly label: string }[] = [
  { value: "none", label: "None" },
  { value: "circle", label: "Circle" },
  { value: "rect", label: "Rectangle" },
  { value: "linear", label: "Linear" },
  { value: "gradient", label: "Gradient" },
];

/**
 * Goes with the edits of the header and with each row, so both ways of changing the window carry
 * one name.
 */
const name = "Window";

// biome-ignore format: a table
const placeRows: readonly Row<keyof GradeWindow>[] = [
  { field: "cx", label: "Centre X", name, min: -0.5, max: 1.5, step: 0.001, digits: 3, reset: 0.5 },
  { field: "cy", label: "Centre Y", name, min: -0.5, max: 1.5, step: 0.001, digits: 3, reset: 0.5 },
  { field: "rot", label: "Rotation", name, min: -180, max: 180, step: 0.5, digits: 0, reset: 0, unit: "°" },
];

// biome-ignore format: a table
const sizeRows: readonly Row<keyof GradeWindow>[] = [
  { field: "w", label: "Width", name, min: 0.01, max: 3, step: 0.001, digits: 3, reset: 0.5 },
  { field: "h", label: "Height", name, min: 0.01, max: 3, step: 0.001, digits: 3, reset: 0.5 },
  { field: "soft", label: "Softness", name, min: 0, max: 1, step: 0.005, reset: 0.25 },
];

/** Limits the node to a shape over the picture. */
export function WindowPanel() {
  const { state } = useKivo();
  const grading = useGrading();
  const { type, invert } = useGraded(({ node }) => node.window);
  const handles = useEditorState(({ editsWindow }) => editsWindow);
  // Merges a patch into the window and keeps the rest of the node. Both tables get the same source
  // until grading changes.
  const source = useMemo(
    () =>
      nodeSource(
        grading,
        ({ window }) => window,
        (node, patch) => ({ ...node, window: { ...node.window, ...patch } }),
      ),
    [grading],
  );
  // Builds on the node that setNode hands in, not on the one last rendered, so a patch names only
  // what changes.
  const set = (patch: Partial<GradeWindow>) =>
    grading.setNode((node) => ({ ...node, window: { ...node.window, ...patch } }), name);
  return (
    <div className="settings vm3-scroller">
      <header>
        <SegmentedControl
          label="Shape"
          value={type}
          options={types}
          onChange={(chosen) => {
            set({ type: chosen });
            // Choosing a shape turns its handles on as well. "None" leaves that switch as it was.
            if (chosen !== "none") state.patch({ editsWindow: true });
          }}
        />
        <span>
          <Switch
            label="Handles on viewer"
            checked={handles}
            onChange={(on) => state.patch({ editsWindow: on })}
          />
          <Switch label="Outside" checked={invert} onChange={(on) => set({ invert: on })} />
        </span>
      </header>
      {type !== "none" && (
        <>
          <Rows rows={placeRows} source={source} />
          <Rows rows={sizeRows} source={source} />
          <p>
            A classic move: circle on the face, Outside on, drop Gain a touch — a vignette that follows your
            framing.
          </p>
        </>
      )}
    </div>
  );
}
