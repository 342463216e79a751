/*
 * Offers blur, sharpening, mid detail and node mix as a table of rows. Their fields lie directly
 * on the node, so the source reads the node itself and lays each patch over it.
 */
import { useMemo } from "react";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import type { GradeNode } from "../../../model/records/grade.ts";
import { nodeSource, useGrading } from "../grading.ts";

const rows: readonly Row<keyof GradeNode>[] = [
  { field: "blur", label: "Blur", min: 0, max: 40, step: 0.1, reset: 0 },
  { field: "sharpen", label: "Sharpen", min: 0, max: 3, reset: 0 },
  { field: "midDetail", label: "Mid detail", min: -1, max: 1, reset: 0 },
  { field: "keyGain", label: "Node mix", min: 0, max: 1, reset: 1 },
];

export function DetailPanel() {
  const grading = useGrading();
  // Built anew only when `grading` changes, so the rows otherwise keep the same source from render
  // to render.
  const source = useMemo(
    () =>
      nodeSource(
        grading,
        (node) => node,
        (node, patch) => ({ ...node, ...patch }),
      ),
    [grading],
  );
  return (
    <div className="settings vm3-scroller">
      <Rows rows={rows} source={source} />
      <p>Combine with a window or qualifier: soften skin only, or sharpen just the eyes.</p>
    </div>
  );
}
