import { createContext, use } from "react";
import { createStore, type ReadableStore } from "../../../base/store.ts";
import { type GestureCalls, useSlice } from "../../../kit/index.ts";
import type { RowSource, RowValue } from "../../../pickers/rows/row.ts";
import { updateClip } from "../../model/operations/changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { type ClipGrade, createGrade, type GradeNode } from "../../model/records/grade.ts";
import type { KivoEditor } from "../editor/context.ts";
import { clipToGrade } from "../editor/graded-clip.ts";

export interface Graded {
  readonly clip: KivoClip | undefined;
  /** Without one yet, a grade that changes nothing, which the first edit brings */
  readonly grade: ClipGrade;
  readonly node: GradeNode;
}

export type NodeChange = Partial<GradeNode> | ((node: GradeNode) => GradeNode);

type SetGrade = (change: (grade: ClipGrade) => ClipGrade | undefined, name: string) => void;

/** The clip in work, the node of its grade that the tools are set to, and all ways to change them */
export interface Grading {
  readonly graded: ReadableStore<Graded>;
  /** Changes the node; `name` is the undo step, and typing passes a `key`. */
  setNode(change: NodeChange, name?: string, key?: string): void;
  /** Undefined takes the grade away. */
  setGrade: SetGrade;
  /** For what has to wait first: it changes the clip that is in work now, also when the film has gone on to the next. */
  later(): SetGrade;
  /** For all that is dragged: until its end the clip of the press stays in work, also while the film plays on. */
  readonly gesture: Required<GestureCalls>;
}

const nodeInHand = (grade: ClipGrade, selected: string | null): GradeNode =>
  grade.nodes.find(({ id }) => id === selected) ??
  grade.nodes.find(({ id }) => id === grade.output) ??
  grade.nodes[0]!;

export const withNode = (grade: ClipGrade, id: string, change: NodeChange): ClipGrade => ({
  ...grade,
  nodes: grade.nodes.map((node) =>
    node.id !== id ? node : typeof change === "function" ? change(node) : { ...node, ...change },
  ),
});

export function createGrading(editor: KivoEditor): Grading {
  const { history, state, player } = editor;
  /** The clip that a gesture has hold of */
  const held = createStore<string | undefined>(undefined);
  let blank = { clip: "", grade: createGrade() };
  let seen: readonly unknown[] = [];
  let last: Graded = { clip: undefined, grade: blank.grade, node: blank.grade.nodes[0]! };

  /** The same one until the clip has it: a drag makes it anew with every move. */
  const blankFor = (clip: string): ClipGrade => {
    if (blank.clip !== clip) blank = { clip, grade: createGrade() };
    return blank.grade;
  };

  const get = (): Graded => {
    const { selection, selectedNode } = state.get();
    const now = [
      history.doc,
      selection,
      selectedNode,
      Math.floor(player.playhead.frame),
      held.get(),
    ] as const;
    if (now.every((value, at) => value === seen[at])) return last;
    seen = now;
    const [project, , , frame, pressed] = now;
    const clip = project.clips.find(({ id }) => id === pressed) ?? clipToGrade(project, selection, frame);
    const grade = clip?.grade ?? blankFor(clip?.id ?? "");
    const node = nodeInHand(grade, selectedNode);
    if (clip !== last.clip || grade !== last.grade || node !== last.node) last = { clip, grade, node };
    return last;
  };

  const setGrade: Grading["setGrade"] = (change, name) => changeGrade(change, name);
  const changeGrade = (change: Parameters<Grading["setGrade"]>[0], name: string, key?: string) => {
    const { clip } = get();
    if (!clip) return;
    const { id } = clip;
    editor.change(
      (project) => updateClip(project, id, (old) => withGrade(old, change(old.grade ?? blankFor(id)))),
      name,
      key,
    );
  };

  return {
    graded: {
      get,
      subscribe(listener) {
        const stops = [history, state, player.playhead, held].map((store) => store.subscribe(listener));
        return () => {
          for (const stop of stops) stop();
        };
      },
    },
    setGrade,
    setNode(change, name = "Grade", key) {
      const { id } = get().node;
      changeGrade((grade) => withNode(grade, id, change), name, key);
    },
    later() {
      const { clip, grade } = get();
      return (change, name) => {
        if (!clip) return;
        const next = (old: KivoClip) => withGrade(old, change(old.grade ?? grade));
        void editor.changeLater((project) => updateClip(project, clip.id, next), name);
      };
    },
    gesture: {
      onStart() {
        held.set(get().clip?.id);
        editor.gesture.onStart();
      },
      onEnd() {
        editor.gesture.onEnd();
        held.set(undefined);
      },
    },
  };
}

function withGrade(clip: KivoClip, grade: ClipGrade | undefined): KivoClip {
  if (grade) return { ...clip, grade };
  const { grade: _, ...bare } = clip;
  return bare;
}

export const GradingScope = createContext<Grading | null>(null);

export function useGrading(): Grading {
  const grading = use(GradingScope);
  if (!grading) throw new Error("This part belongs into the Color page.");
  return grading;
}

export const useGraded = <Slice>(pick: (graded: Graded) => Slice): Slice =>
  useSlice(useGrading().graded, pick);

/** The node's own fields, or those of one of its records, for a table of rows */
export function nodeSource<Fields extends object>(
  { graded, setNode, gesture }: Grading,
  pick: (node: GradeNode) => Fields,
  change: (node: GradeNode, patch: Partial<Fields>) => GradeNode,
): RowSource<keyof Fields & string> {
  return {
    changes: graded,
    read: (field) => pick(graded.get().node)[field] as RowValue | undefined,
    write: (field, value, name) =>
      setNode((node) => change(node, { [field]: value } as unknown as Partial<Fields>), name),
    gesture,
  };
}
