import type { ReactNode } from "react";
import { PanelSection } from "../../../../../kit/index.ts";
import type { Row } from "../../../../../pickers/rows/row.ts";
import { Rows } from "../../../../../pickers/rows/rows.tsx";
import { type PartName, type Parts, partOf } from "../../../../model/operations/parts.ts";
import { useShown } from "../../context.ts";
import { usePartSource } from "./part-source.ts";

interface PartRowsProps {
  readonly part: PartName;
  /** None for the scene's own parts */
  readonly id?: string | undefined;
  readonly rows: readonly Row[];
}

export const PartRows = ({ part, id, rows }: PartRowsProps) => (
  <Rows pairs rows={rows} source={usePartSource(part, id)} />
);

interface PartSectionProps extends Partial<PartRowsProps> {
  readonly part: PartName;
  readonly title: string;
  /** For sections that open only where something is set; without it the user's choice is kept. */
  readonly opens?: boolean;
  /** Over the rows */
  readonly head?: ReactNode;
  /** Under the rows */
  readonly children?: ReactNode;
}

/** A part of the inspector that folds: a table, and what no table can say */
export const PartSection = ({ part, id, rows, title, opens, head, children }: PartSectionProps) => (
  <PanelSection
    title={title}
    id={`brontivo-${part}-${title}`}
    {...(opens !== undefined && { defaultOpen: opens, fresh: true })}
  >
    {head}
    {rows && <PartRows part={part} id={id} rows={rows} />}
    {children}
  </PanelSection>
);

/** A slice of the part as it is at the playhead */
export const usePart = <Name extends PartName, Slice>(
  name: Name,
  id: string,
  pick: (part: Parts[Name]) => Slice,
): Slice | undefined =>
  useShown((scene) => {
    const part = partOf(scene, name, id);
    return part && pick(part);
  });
