import { useMemo } from "react";
import { useProject } from "../../editor/context.ts";
import { layRows, type Rows } from "./geometry.ts";

export function useRows(): Rows {
  const tracks = useProject((project) => project.tracks);
  return useMemo(() => layRows(tracks), [tracks]);
}
