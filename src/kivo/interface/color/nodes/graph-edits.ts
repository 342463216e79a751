/*
 * Edits the node graph of a grade as plain functions: each takes a grade and returns a new one,
 * leaving the given one as it was. Adding goes through an anchor node, whose place in the graph
 * the new nodes take over; deleting closes the gap that a node leaves. Additions also say which
 * node to select next.
 */
import { type ClipGrade, createGradeNode, type GradeNode } from "../../../model/records/grade.ts";

/** A grade after an edit, and the node that is in hand then */
export interface GraphEdit {
  readonly grade: ClipGrade;
  readonly selected: string | null;
}

/** What mixers take */
export const mostInputs = 4;

/**
 * An unknown selection falls back to the output node, then to the last one, so the grade must have
 * at least one node.
 */
const anchorOf = ({ nodes, output }: ClipGrade, selected: string): GradeNode =>
  nodes.find(({ id }) => id === selected) ?? nodes.find(({ id }) => id === output) ?? nodes.at(-1)!;

/** Whatever took the anchor's result takes the follower's. */
function followedBy(grade: ClipGrade, anchor: GradeNode, added: readonly GradeNode[]): ClipGrade {
  const follower = added.at(-1)!.id;
  const renamed = (id: string) => (id === anchor.id ? follower : id);
  // Only the old nodes are rewired. Were the added ones renamed too, a serial node would take its
  // own result as input.
  return {
    ...grade,
    nodes: [...grade.nodes.map((node) => ({ ...node, inputs: node.inputs.map(renamed) })), ...added],
    output: renamed(grade.output),
  };
}

export function addSerialNode(grade: ClipGrade, selected: string): GraphEdit {
  const anchor = anchorOf(grade, selected);
  const label = `Node ${grade.nodes.length + 1}`;
  const node = { ...createGradeNode(label, anchor.x + 128, anchor.y), inputs: [anchor.id] };
  return { grade: followedBy(grade, anchor, [node]), selected: node.id };
}

export function addMixedNode(grade: ClipGrade, selected: string, kind: "parallel" | "layer"): GraphEdit {
  const anchor = anchorOf(grade, selected);
  const label = `Node ${grade.nodes.length + 1}`;
  const sibling = { ...createGradeNode(label, anchor.x, anchor.y + 78), inputs: anchor.inputs };
  const mixer = {
    ...createGradeNode(kind === "parallel" ? "Parallel" : "Layer", anchor.x + 128, anchor.y + 38, kind),
    inputs: [anchor.id, sibling.id],
  };
  // The sibling shares the anchor's inputs, and the mixer takes both. It is the sibling that gets
  // selected, not the mixer.
  return { grade: followedBy(grade, anchor, [sibling, mixer]), selected: sibling.id };
}

/** Without its last node there is no grade. */
export function deleteNode(grade: ClipGrade, id: string): ClipGrade | undefined {
  const gone = grade.nodes.find((node) => node.id === id);
  const left = grade.nodes.filter((node) => node !== gone);
  if (!gone) return grade;
  if (!left.length) return undefined;
  // A node may feed itself by a loop.
  const before = gone.inputs.find((input) => left.some((node) => node.id === input));
  // In a chain A, B, C, deleting B makes C read from A. The set merges doubles: a mixer of A and
  // B, with B fed by A, keeps a single A.
  const nodes = left.map((node) => ({
    ...node,
    inputs: [
      ...new Set(node.inputs.flatMap((input) => (input !== id ? [input] : before ? [before] : []))),
    ].filter((input) => input !== node.id),
  }));
  return { ...grade, nodes, output: grade.output === id ? (before ?? nodes.at(-1)!.id) : grade.output };
}

/** Mixers take the node as their last input, others in place of the one they had. */
export function connectNodes(grade: ClipGrade, from: string, to: string): ClipGrade {
  if (from === to) return grade;
  return {
    ...grade,
    nodes: grade.nodes.map((node) => {
      if (node.id !== to) return node;
      if (node.kind === "corrector") return { ...node, inputs: [from] };
      // Taking the node out first means that connecting it again moves it to the end: A, B becomes
      // B, A. A mixer with four other inputs stays unchanged.
      const others = node.inputs.filter((id) => id !== from);
      return others.length < mostInputs ? { ...node, inputs: [...others, from] } : node;
    }),
  };
}
