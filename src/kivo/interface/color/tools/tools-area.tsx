/*
 * Frames the grading tools: tabs choose one, and the buttons beside them split the screen, bypass
 * the clip's grade or reset the node. The chosen tool is local state, while the grade comes from
 * the grading context that the tools read for themselves. A tool is shown only when there is a
 * clip and its selected node is a corrector; otherwise a note takes its place. The split belongs
 * to the player, so it is undone when the area goes away.
 */
import { type ComponentType, useEffect, useLayoutEffect, useRef, useState } from "react";
import { Icon, IconButton, Tabs } from "../../../../kit/index.ts";
import { createGradeNode } from "../../../model/records/grade.ts";
import { useKivo } from "../../editor/context.ts";
import { useGraded, useGrading } from "../grading.ts";
import { type CurveChannel, CurvesPanel } from "./curves-panel.tsx";
import { DetailPanel } from "./detail-panel.tsx";
import { LutPanel } from "./lut-panel.tsx";
import { PrimariesPanel } from "./primaries-panel.tsx";
import { QualifierPanel } from "./qualifier-panel.tsx";
import "./tools.css";
import { WindowPanel } from "./window-panel.tsx";

const byValue: readonly CurveChannel[] = ["y", "r", "g", "b"];
/**
 * `lumSat` runs along luminance and not hue, but shares the flat middle line with the other three.
 */
const byHue: readonly CurveChannel[] = ["hueSat", "hueHue", "hueLum", "lumSat"];

/** Each changes the node in hand. */
const tools = [
  { value: "primaries", label: "Primaries", view: PrimariesPanel },
  { value: "curves", label: "Curves", view: () => <CurvesPanel offered={byValue} /> },
  { value: "hue", label: "Hue curves", view: () => <CurvesPanel offered={byHue} /> },
  { value: "qualifier", label: "Qualifier", view: QualifierPanel },
  { value: "window", label: "Window", view: WindowPanel },
  { value: "detail", label: "Blur & detail", view: DetailPanel },
  { value: "lut", label: "LUT & log", view: LutPanel },
] as const satisfies readonly { value: string; label: string; view: ComponentType }[];

/**
 * Derived from the table, so a new tool is added there and nowhere else.
 */
type ToolID = (typeof tools)[number]["value"];

/**
 * Keyed by the node's kind. These nodes combine their inputs and have no tools, so a title and an
 * explanation are shown instead.
 */
const mixers = {
  parallel: ["Parallel mixer", "Adds together the changes made by the nodes feeding it."],
  layer: ["Layer mixer", "Lays each input over the one before, through its qualifier and window."],
} as const;

export function ToolsArea() {
  const { player } = useKivo();
  const { graded, setGrade, setNode } = useGrading();
  const [tool, choose] = useState<ToolID>("primaries");
  const [split, setSplit] = useState(false);
  const area = useRef<HTMLElement>(null);
  const bypass = useGraded(({ clip }) => !!clip?.grade?.bypass);
  // A clip without a grade still gets its tools; only bypass and reset are disabled, as there is
  // nothing yet for them to act on.
  const hasGrade = useGraded(({ clip }) => !!clip?.grade);
  useEffect(() => {
    // 0.5 is the middle of the picture, and null means no comparison. The cleanup runs before each
    // change and on unmounting, so no split outlives the area.
    player.compare = split ? 0.5 : null;
    player.invalidate();
    return () => {
      player.compare = null;
      player.invalidate();
    };
  }, [player, split]);
  // Where there is no room for all names, the chosen one is in sight.
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each choice
  useLayoutEffect(() => {
    // The first match is taken, and the tabs come before the tool, which may have selected tabs of
    // its own.
    const chosen = area.current!.querySelector("[aria-selected=true]")!;
    void chosen.scrollIntoView({ block: "nearest", inline: "center" });
  }, [tool]);
  return (
    <section className="tools" aria-label="Grading tools" ref={area}>
      <Tabs label="Grading tools" value={tool} options={tools} onChange={choose}>
        <span>
          <IconButton
            small
            icon="compare"
            label="Split-screen before / after"
            active={split}
            onClick={() => setSplit(!split)}
          />
          <IconButton
            small
            icon="eye-off"
            label="Bypass this clip's grade"
            active={bypass}
            disabled={!hasGrade}
            onClick={() => setGrade((grade) => ({ ...grade, bypass: !grade.bypass }), "Bypass grade")}
          />
          <IconButton
            small
            icon="reset"
            label="Reset this node"
            disabled={!hasGrade}
            onClick={() => {
              // The node keeps its identity, its links and its place; the rest returns to that of
              // a new node of the same kind. The object is laid over the node and doesn't replace
              // it, so fields that a new node lacks remain.
              const { label, x, y, kind, id, inputs } = graded.get().node;
              // A LUT and what the footage was shot in stay: they belong to the footage.
              setNode({ ...createGradeNode(label, x, y, kind), id, inputs }, "Reset node");
            }}
          />
        </span>
      </Tabs>
      <Tool id={tool} />
    </section>
  );
}

function Tool({ id }: { readonly id: ToolID }) {
  // Both hooks run before any return, because their order must be the same at each render.
  const hasClip = useGraded(({ clip }) => !!clip);
  const kind = useGraded(({ node }) => node.kind);
  // Always found, since `ToolID` is made from this very table.
  const View = tools.find(({ value }) => value === id)!.view;
  if (!hasClip)
    return (
      <div className="no-tool">
        <Icon name="color" size={24} />
        <b>Nothing to grade here</b>
        <p>Move the playhead over a clip, or pick one in the strip above.</p>
      </div>
    );
  if (kind !== "corrector")
    return (
      <div className="no-tool">
        <Icon name="nodes" size={24} />
        <b>{mixers[kind][0]}</b>
        <p>{mixers[kind][1]}</p>
      </div>
    );
  return <View key={id} />;
}
