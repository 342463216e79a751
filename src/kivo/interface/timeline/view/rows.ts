import { useMemo } from "react";
import { useProject } from "../../editor/context.ts";
import { useView } from "./board.ts";
import { layRows, type Rows } from "./geometry.ts";

export function useRows(): Rows {
  const tracks = useProject((project) => project.tracks);
  return useMemo(() => layRows(tracks), [tracks]);
}

/** Pixels by which rows are built before they scroll into view, and the steps in which that is looked at */
const [ahead, step] = [300, 100] as const;

/** A design brings as many tracks as it has layers: only those near the visible part are built. */
export function useRowsInView({ list }: Rows): Rows["list"] {
  const [top, bottom] = useView(({ y, height }) => [
    Math.floor(y / step) * step - ahead,
    Math.ceil((y + height) / step) * step + ahead,
  ]);
  return list.filter((row) => row.y < bottom && row.y + row.height > top);
}
