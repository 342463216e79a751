/*
 * Edits the qualifier of the selected node, which picks out a range of hue, saturation and
 * luminance. Rows, switches and the eyedropper all lay a patch over the present qualifier, so
 * fields they don't mention are kept. The eyedropper works through the editor's state: the panel
 * leaves a function there, and a picked colour comes back through it as a finished range.
 */
import { useMemo } from "react";
import { Button, Switch } from "../../../../kit/index.ts";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import type { GradeQualifier } from "../../../model/records/grade.ts";
import { useEditorState, useKivo } from "../../editor/context.ts";
import { nodeSource, useGraded, useGrading } from "../grading.ts";
import { rangeAround } from "./picked-range.ts";

type QualifierRow = Row<keyof GradeQualifier>;

/**
 * Rows, switches and picks all record their changes under this one name.
 */
const name = "Qualifier";

// biome-ignore format: a table
const hueRows: readonly QualifierRow[] = [
  { field: "hue", label: "Hue", name, min: 0, max: 360, step: 0.5, digits: 0, reset: 30, unit: "°", gradient: "linear-gradient(90deg, var(--spectrum))" },
  { field: "hueWidth", label: "Hue width", name, min: 2, max: 360, step: 1, reset: 40, unit: "°" },
  { field: "hueSoft", label: "Hue soft", name, min: 0, max: 120, step: 1, reset: 20, unit: "°" },
  { field: "soft", label: "Softness", name, min: 0, max: 0.5, step: 0.005, reset: 0.1 },
];

// biome-ignore format: a table
const lightRows: readonly QualifierRow[] = [
  { field: "satLo", label: "Sat low", name, min: 0, max: 1, reset: 0.1 },
  { field: "satHi", label: "Sat high", name, min: 0, max: 1, reset: 1 },
  { field: "lumLo", label: "Lum low", name, min: 0, max: 1, reset: 0.05 },
  { field: "lumHi", label: "Lum high", name, min: 0, max: 1, reset: 1 },
];

/** Limits the node to a range of colours. */
export function QualifierPanel() {
  const { state } = useKivo();
  const grading = useGrading();
  const { enabled, show, invert } = useGraded(({ node }) => node.qualifier);
  // The rows know only fields of the qualifier; this reads them from inside the node and puts
  // patches back there.
  const source = useMemo(
    () =>
      nodeSource(
        grading,
        ({ qualifier }) => qualifier,
        (node, patch) => ({ ...node, qualifier: { ...node.qualifier, ...patch } }),
      ),
    [grading],
  );
  // A picked colour arrives here with `enabled` and `show` set, while `soft` and `invert` stay.
  // Picking 0.8, 0.4, 0.2 gives hue 20°, saturation from 0.45 to 1 (1.15 is cut off) and luminance
  // from about 0.12 to 0.82.
  const set = (patch: Partial<GradeQualifier>) =>
    grading.setNode((node) => ({ ...node, qualifier: { ...node.qualifier, ...patch } }), name);
  // Whatever function is waiting counts as picking, and pressing the button then clears it instead
  // of setting another.
  const isPicking = useEditorState(({ eyedropper }) => eyedropper !== null);
  return (
    <div className="settings vm3-scroller">
      <header>
        <Switch label="Qualify" checked={enabled} onChange={(on) => set({ enabled: on })} />
        <Button
          kind="quiet"
          icon="eyedropper"
          aria-pressed={isPicking}
          onClick={() => state.patch({ eyedropper: isPicking ? null : (colour) => set(rangeAround(colour)) })}
        >
          Pick a colour
        </Button>
        <Switch label="Highlight" checked={show} onChange={(on) => set({ show: on })} />
        <Switch label="Invert" checked={invert} onChange={(on) => set({ invert: on })} />
      </header>
      <Rows rows={hueRows} source={source} />
      <Rows rows={lightRows} source={source} />
      <p>
        Pick a colour on the viewer, check the highlight, then turn it off and grade: only the qualified area
        changes.
      </p>
    </div>
  );
}
