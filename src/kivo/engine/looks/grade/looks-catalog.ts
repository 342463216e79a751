/*
 * Holds ready-made looks as partial node settings, and the two functions that put grades on nodes
 * and clips. applyLookToNode starts from a default node and lays a look's patch over it, so
 * nothing of an earlier look stays behind. cloneGrade copies a whole graph and gives its nodes new
 * ids, keeping the links between them. Both return new objects and leave what they were given
 * unchanged.
 */
import {
  type ClipGrade,
  createGradeCurves,
  createGradeNode,
  type GradeCurves,
  type GradeNode,
} from "../../../model/records/grade.ts";
import { newKivoId } from "../../../model/records/ids.ts";

/**
 * Settings a look may touch. Ids, inputs and positions aren't among them, so a look can't rewire
 * or move a node. Curves are left out as well, because GradeLook takes them by the channel.
 */
type LookFields =
  | "lift"
  | "gain"
  | "contrast"
  | "saturation"
  | "vibrance"
  | "temperature"
  | "tint"
  | "exposure"
  | "highlights"
  | "shadows";

/** A ready-made look: the settings of a node that it changes */
export interface GradeLook {
  /**
   * Also becomes the name of the node that the look is applied to.
   */
  readonly name: string;
  /**
   * A setting left out means its default, not the node's present value. Curves can be given for
   * some channels only, as points from [0, 0] to [1, 1].
   */
  readonly patch: Partial<Pick<GradeNode, LookFields>> & { readonly curves?: Partial<GradeCurves> };
}

// biome-ignore format: a table
export const looksCatalog: readonly GradeLook[] = [
  { name: "Clean pop", patch: { contrast: 1.08, saturation: 1.12, vibrance: 0.2, curves: { y: [[0, 0], [0.25, 0.22], [0.75, 0.79], [1, 1]] } } },
  { name: "Warm sunset", patch: { temperature: 0.45, tint: 0.05, saturation: 1.1, gain: [0.03, 0, -0.04, 0], lift: [0.02, 0, -0.02, 0] } },
  { name: "Cool morning", patch: { temperature: -0.35, saturation: 0.95, lift: [-0.01, 0, 0.03, 0], gain: [0, 0.01, 0.03, 0] } },
  { name: "Teal & orange", patch: { lift: [-0.03, 0.01, 0.05, 0], gain: [0.05, 0.01, -0.05, 0], saturation: 1.15, contrast: 1.1 } },
  { name: "Black & white", patch: { saturation: 0, contrast: 1.15, curves: { y: [[0, 0.02], [0.3, 0.25], [0.7, 0.78], [1, 0.98]] } } },
  { name: "Faded film", patch: { lift: [0, 0, 0, 0.12], contrast: 0.9, saturation: 0.85, curves: { y: [[0, 0.08], [0.5, 0.5], [1, 0.94]] } } },
  { name: "Moody", patch: { exposure: -0.2, contrast: 1.15, saturation: 0.8, lift: [0, 0.01, 0.03, -0.02], gain: [0.02, 0, -0.02, 0] } },
  { name: "Golden hour", patch: { temperature: 0.6, highlights: -0.15, shadows: 0.1, saturation: 1.15, gain: [0.04, 0.02, -0.06, 0] } },
  { name: "Bleach bypass", patch: { saturation: 0.45, contrast: 1.3, curves: { y: [[0, 0], [0.25, 0.18], [0.75, 0.85], [1, 1]] } } },
  { name: "Kodak print", patch: { contrast: 1.12, lift: [0.01, 0, 0.02, -0.01], gain: [0.03, 0.01, -0.03, 0], saturation: 1.05, curves: { y: [[0, 0.02], [0.2, 0.15], [0.8, 0.86], [1, 0.97]], b: [[0, 0.03], [1, 0.96]] } } },
  { name: "Fuji pastel", patch: { saturation: 0.9, lift: [0, 0.02, 0.02, 0.05], gain: [0, 0.02, 0, 0], curves: { y: [[0, 0.06], [0.5, 0.53], [1, 0.96]], g: [[0, 0.02], [1, 1]] } } },
  { name: "Day for night", patch: { exposure: -1.1, temperature: -0.7, saturation: 0.55, contrast: 1.2, lift: [-0.02, 0, 0.04, 0] } },
  { name: "Matrix green", patch: { tint: -0.35, saturation: 0.8, contrast: 1.15, gain: [-0.04, 0.04, -0.05, 0] } },
  { name: "Pastel dream", patch: { lift: [0.04, 0.02, 0.05, 0.06], saturation: 0.75, contrast: 0.88, gain: [0.02, 0, 0.03, 0] } },
  { name: "Noir", patch: { saturation: 0, contrast: 1.45, exposure: -0.15, curves: { y: [[0, 0], [0.35, 0.2], [0.65, 0.8], [1, 1]] } } },
  { name: "Vintage 70s", patch: { temperature: 0.35, saturation: 0.85, lift: [0.04, 0.02, -0.02, 0.05], curves: { y: [[0, 0.07], [0.5, 0.52], [1, 0.92]], b: [[0, 0.06], [1, 0.88]] } } },
  { name: "Cyberpunk", patch: { tint: 0.35, saturation: 1.3, contrast: 1.15, lift: [0.02, -0.02, 0.08, 0], gain: [0.06, -0.02, 0.06, 0] } },
  { name: "Blockbuster", patch: { contrast: 1.18, saturation: 1.05, lift: [-0.04, 0, 0.05, -0.01], gain: [0.06, 0.02, -0.05, 0], highlights: -0.1 } },
  { name: "Soft skin", patch: { vibrance: -0.1, highlights: -0.12, shadows: 0.12, gain: [0.02, 0.01, 0, 0], contrast: 0.95 } },
  { name: "High key", patch: { exposure: 0.4, contrast: 0.92, shadows: 0.2, saturation: 0.9 } },
  { name: "Low key", patch: { exposure: -0.45, contrast: 1.25, highlights: -0.2, saturation: 0.9 } },
  { name: "Desert heat", patch: { temperature: 0.75, tint: 0.1, saturation: 1.2, contrast: 1.1, gain: [0.05, 0.02, -0.08, 0] } },
  { name: "Arctic", patch: { temperature: -0.8, saturation: 0.7, exposure: 0.15, lift: [0, 0.02, 0.06, 0.02] } },
  { name: "Super 8", patch: { temperature: 0.3, saturation: 1.15, contrast: 1.2, lift: [0.03, 0.01, -0.02, 0.04], curves: { y: [[0, 0.05], [0.25, 0.2], [0.75, 0.82], [1, 0.95]] } } },
];

/** The node with this look alone: all its other settings go back to their defaults. */
export function applyLookToNode(node: GradeNode, { name, patch }: GradeLook): GradeNode {
  // Merged apart from the rest, since a look may bring one channel only: "Clean pop" gives `y`,
  // and the others come from createGradeCurves().
  const curves = { ...createGradeCurves(), ...patch.curves };
  // The order counts. The old id and inputs replace those of the fresh node, so links to and from
  // it still hold, and `curves` comes last because `patch` would otherwise put its partial ones
  // in. "Noir" on a node with a temperature of 0.5 takes that back to the default.
  return { ...createGradeNode(name, node.x, node.y), id: node.id, inputs: node.inputs, ...patch, curves };
}

/** The same grade for another clip: its nodes have ids of their own. */
export function cloneGrade(grade: ClipGrade): ClipGrade {
  // All new ids are made before a node is rewritten, as an input can name a node that comes later
  // in the list.
  const ids = new Map(grade.nodes.map(({ id }) => [id, newKivoId("n")]));
  // An id that belongs to none of the nodes stays as it is.
  const renamed = (id: string): string => ids.get(id) ?? id;
  // Cloned deeply, so that curves and other nested values aren't shared between clips. With nodes
  // A and B, where B reads A and is the output, the copy has X and Y, where Y reads X and is the
  // output.
  return {
    ...structuredClone(grade),
    nodes: structuredClone(grade.nodes).map((node) => ({
      ...node,
      id: renamed(node.id),
      inputs: node.inputs.map(renamed),
    })),
    output: renamed(grade.output),
  };
}
