import { clamp } from "../../../../base/maths.ts";
import type { ClipGrade, GradeNode } from "../../../model/records/grade.ts";
import { mostInputs } from "./graph-edits.ts";

/** In the units of the graph, which are pixels while it fits into its panel */
export type Place = readonly [x: number, y: number];

export interface PanelSize {
  readonly width: number;
  readonly height: number;
}

export const box = { width: 104, height: 52 };
/** Nodes leave room for the source. */
export const nearest: Place = [70, 8];

/** Units in a pixel: all nodes are in sight, and none is larger than drawn. */
export function scaleOf(nodes: readonly GradeNode[], { width, height }: PanelSize): number {
  const wide = Math.max(300, ...nodes.map(({ x }) => x + 196));
  const high = Math.max(160, ...nodes.map(({ y }) => y + 72));
  return Math.max(1, wide / width, high / height);
}

interface Terminals {
  /** Where the picture leaves its source, and where it enters the output */
  readonly source: Place;
  readonly output: Place;
}

export function terminals(grade: ClipGrade | undefined, width: number): Terminals {
  const nodes = grade?.nodes ?? [];
  const right = Math.max(width, ...nodes.map(({ x }) => x + 194));
  const level = nodes[0] ? nodes[0].y + box.height / 2 : 110;
  const last = nodes.find(({ id }) => id === grade?.output);
  return { source: [60, level], output: [right - 62, last ? last.y + box.height / 2 : level] };
}

/** Heights of the inputs of a node. Mixers have a free one while they take more. */
export const inputPorts = ({ kind, inputs }: GradeNode): readonly number[] =>
  kind === "corrector"
    ? [box.height / 2]
    : Array.from({ length: clamp(inputs.length + 1, 2, mostInputs) }, (_, port) => 12 * (port + 1));

export const outputPort = ({ x, y }: GradeNode): Place => [x + box.width, y + box.height / 2];

export function wire([x1, y1]: Place, [x2, y2]: Place): string {
  const bend = clamp(Math.abs(x2 - x1) * 0.6, 12, 50);
  return `M${x1} ${y1}C${x1 + bend} ${y1} ${x2 - bend} ${y2} ${x2} ${y2}`;
}

/** All lines of a grade, and one that goes straight through without a grade */
export function wiresOf(grade: ClipGrade | undefined, { source, output }: Terminals): string {
  if (!grade) return wire(source, output);
  const nodes = new Map(grade.nodes.map((node) => [node.id, node]));
  const endOf = (id: string | undefined): Place => {
    const node = id === undefined ? undefined : nodes.get(id);
    return node ? outputPort(node) : source;
  };
  const into = grade.nodes.flatMap((node) => {
    const ports = inputPorts(node);
    const inputs = node.inputs.length ? node.inputs : [undefined];
    return inputs.map((id, at) => wire(endOf(id), [node.x, node.y + (ports[at] ?? ports[0]!)]));
  });
  return [...into, wire(endOf(grade.output), output)].join("");
}
