/*
 * Draws a clip's grade as an SVG graph and turns pointer, keys and buttons into edits of it. A
 * press on a node selects it and begins a drag, which either moves the node or pulls a wire from
 * its output. The drag state drives the drawing, while refs carry what the handlers must know at
 * once, before another render. Moves are bundled into one gesture that opens with the first real
 * movement; a wire changes the grade only on release, depending on what lies under the pointer.
 */
import { type PointerEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { counted } from "../../../../base/counted.ts";
import { Button, confirmAction, useHold } from "../../../../kit/index.ts";
import type { ClipGrade, GradeNode } from "../../../model/records/grade.ts";
import { useKivo } from "../../editor/context.ts";
import { useGraded, useGrading, withNode } from "../grading.ts";
import { addMixedNode, addSerialNode, connectNodes, deleteNode, type GraphEdit } from "./graph-edits.ts";
import {
  box,
  inputPorts,
  nearest,
  outputPort,
  type Place,
  scaleOf,
  terminals,
  wire,
  wiresOf,
} from "./graph-shape.ts";
import "./node-graph.css";

/** What the hand has hold of */
interface Drag {
  /**
   * A press on the output port pulls a wire; anywhere else on the node it moves the node.
   */
  readonly kind: "node" | "wire";
  /**
   * The node as it was at the press. Where it is during a move stands in the grade, not here.
   */
  readonly node: GradeNode;
  /** Of the pointer from the node's corner */
  readonly offset: Place;
  /** Units in a pixel; it holds still, or the node would run away from the hand. */
  readonly scale: number;
  /**
   * The pointer's latest place, in units of the graph
   */
  readonly to: Place;
}

/** The way of the picture through the nodes of its grade */
export function NodeGraph() {
  const editor = useKivo();
  const { graded, setGrade, later, gesture } = useGrading();
  const hasClip = useGraded(({ clip }) => !!clip);
  const grade = useGraded(({ clip }) => clip?.grade);
  const selected = useGraded(({ node }) => node.id);
  const [size, setSize] = useState({ width: 360, height: 300 });
  const [drag, setDrag] = useState<Drag | null>(null);
  // Turns true with the first movement, so that a mere click selects a node without opening a
  // gesture.
  const moving = useRef(false);
  /** Whose output is pulled. The hold ends before the graph hears of the release. */
  const pulled = useRef<string | null>(null);
  const surface = useRef<SVGSVGElement>(null);
  const nodes = grade?.nodes ?? [];
  const scale = drag?.scale ?? scaleOf(nodes, size);
  // The part of the graph in view: a panel 360 pixels wide at 1.5 units a pixel shows 540 units.
  const [wide, high] = [size.width * scale, size.height * scale];
  const ends = terminals(grade, wide);

  const select = (id: string | null) => editor.state.patch({ selectedNode: id });
  // The change runs just once, because the new grade and the id to select must come from the same
  // result. The selection follows the edit, when the node is already in the grade.
  const edit = (name: string, change: (grade: ClipGrade, node: string) => GraphEdit) => {
    const now = graded.get();
    if (!now.clip) return;
    const next = change(now.grade, now.node.id);
    setGrade(() => next.grade, name);
    select(next.selected);
  };
  // The keys are the chords themselves, so the shortcuts and the buttons run the same functions.
  const actions = {
    "Alt+S": () => edit("Add serial node", addSerialNode),
    "Alt+P": () => edit("Add parallel node", (old, node) => addMixedNode(old, node, "parallel")),
    "Alt+L": () => edit("Add layer node", (old, node) => addMixedNode(old, node, "layer")),
  };
  const toggle = (id: string) =>
    setGrade((old) => withNode(old, id, (node) => ({ ...node, enabled: !node.enabled })), "Toggle node");
  // The edit and its name are prepared before the wait for an answer. Declining leaves both grade
  // and selection as they are. Deleting the only node makes deleteNode return undefined, which
  // removes the grade, hence the other name.
  const remove = async ({ id, label }: GradeNode) => {
    const isLast = graded.get().grade.nodes.length === 1;
    const change = later();
    if (!(await confirmAction({ title: `Delete ${label}?`, action: "Delete", danger: true }))) return;
    change((old) => deleteNode(old, id), isLast ? "Remove grade" : "Delete node");
    select(null);
  };

  const keys = useRef<(chord: string) => boolean>(() => false);
  // Renewed with each render, so that the handler claimed once below still sees current values.
  // The result tells whether the chord was used: Mod+D on a clip without a grade is not.
  keys.current = (chord) => {
    if (chord === "Mod+D" && graded.get().clip?.grade) toggle(graded.get().node.id);
    else if (chord in actions) actions[chord as keyof typeof actions]();
    else return false;
    return true;
  };
  useEffect(() => editor.claimKeys((chord) => keys.current(chord)), [editor]);

  useLayoutEffect(() => {
    const element = surface.current!;
    const measure = () => {
      const { clientWidth, clientHeight } = element;
      // Behind another tab it has no size.
      if (clientWidth && clientHeight) setSize({ width: clientWidth, height: clientHeight });
    };
    measure();
    const watcher = new ResizeObserver(measure);
    watcher.observe(element);
    return () => watcher.disconnect();
  }, []);

  // Ends a gesture only if a movement opened one; a click or a pulled wire has none to end.
  const letGo = () => {
    setDrag(null);
    if (moving.current) gesture.onEnd();
    moving.current = false;
  };
  // Forgetting the pulled output keeps a release that still follows from connecting anything.
  const takeBack = () => {
    pulled.current = null;
    editor.cancelGesture();
  };
  const hold = useHold({ onBack: takeBack, onEnd: letGo });

  // Turns screen pixels into graph units. The panel's own width over its width on screen allows
  // for a scaled page: at 1.5 units a pixel, a panel of 360 shown 720 wide gives 0.75, so 100
  // pixels from the left are 75 units. One factor serves both axes, as the drawing keeps its
  // proportions and starts at the top left.
  const placeOf = (event: PointerEvent, by = scale): Place => {
    const { left, top, width } = surface.current!.getBoundingClientRect();
    const unit = (by * size.width) / width;
    return [(event.clientX - left) * unit, (event.clientY - top) * unit];
  };
  const press = (event: PointerEvent<SVGSVGElement>) => {
    // Only the main button drags; the right one asks to delete.
    if (event.button) return;
    const mark = event.target as Element;
    const id = mark.closest<SVGElement>("[data-node]")?.dataset["node"];
    const node = nodes.find((other) => other.id === id);
    if (!node) {
      if (grade || !hasClip) return;
      // Handing back the grade it is given stores the starting grade on the clip. The node to
      // select is read afterwards, from the state that then holds.
      setGrade((fresh) => fresh, "Start grade");
      return select(graded.get().node.id);
    }
    select(node.id);
    const to = placeOf(event);
    const kind = mark.closest(".out") ? "wire" : "node";
    // With the pointer captured, moves and the release still arrive when the hand leaves the
    // panel.
    event.currentTarget.setPointerCapture(event.pointerId);
    hold.begin();
    pulled.current = kind === "wire" ? node.id : null;
    // The offset keeps the grabbed point under the pointer: a node at 100, 50 pressed at 130, 60
    // gives 30, 10.
    setDrag({ kind, node, scale, to, offset: [to[0] - node.x, to[1] - node.y] });
  };
  const move = (event: PointerEvent<SVGSVGElement>) => {
    if (!drag || hold.state !== "held") return;
    const to = placeOf(event, drag.scale);
    // Events without a change of place must not open a gesture, or a still press would count as a
    // move.
    if (to[0] === drag.to[0] && to[1] === drag.to[1]) return;
    setDrag({ ...drag, to });
    if (drag.kind === "wire") return;
    // The gesture has to open before the first edit of the move, so that this edit belongs to it
    // too.
    if (!moving.current) gesture.onStart();
    moving.current = true;
    // The corner stops at the nearest place on the left and at the top: pointer at 80 with an
    // offset of 30 would give 50, and is held at 70. To the right and downwards there is no limit,
    // as the scale adapts once the drag is over.
    const x = Math.max(nearest[0], to[0] - drag.offset[0]);
    const y = Math.max(nearest[1], to[1] - drag.offset[1]);
    setGrade((old) => withNode(old, drag.node.id, { x, y }), "Move node");
  };
  // While a press lasts the graph has the pointer, and gets its clicks as well: what lies there has to be asked for.
  const nodeAt = ({ clientX, clientY }: { readonly clientX: number; readonly clientY: number }) =>
    document.elementFromPoint(clientX, clientY)?.closest<SVGElement>("[data-node]")?.dataset["node"];
  // Finishes a pulled wire; after a node was moved there is nothing pulled and it returns early.
  // Dropped on the output, the wire replaces the node that fed it. Dropped on another node, it
  // becomes an input there. On empty ground or on its own node it changes nothing.
  const release = (event: PointerEvent<SVGSVGElement>) => {
    const from = pulled.current;
    pulled.current = null;
    if (from === null) return;
    const id = nodeAt(event);
    const target = document.elementFromPoint(event.clientX, event.clientY);
    if (target?.closest(".output")) setGrade((old) => ({ ...old, output: from }), "Connect output");
    else if (id !== undefined && id !== from) setGrade((old) => connectNodes(old, from, id), "Connect nodes");
  };

  return (
    <section className="node-graph" aria-label="Nodes">
      <header>
        <b>Nodes</b>
        <Button
          kind="quiet"
          disabled={!hasClip}
          title="Add a serial node after the selected one (Alt+S)"
          onClick={actions["Alt+S"]}
        >
          + Serial
        </Button>
        <Button
          kind="quiet"
          disabled={!hasClip}
          title="Add a parallel node (Alt+P)"
          onClick={actions["Alt+P"]}
        >
          + Parallel
        </Button>
        <Button kind="quiet" disabled={!hasClip} title="Add a layer node (Alt+L)" onClick={actions["Alt+L"]}>
          + Layer
        </Button>
        {grade && (
          <Button
            kind="quiet"
            title="Remove this clip's grade"
            onClick={() => {
              // Undefined takes the whole grade off the clip, so the selected node has to go as
              // well.
              setGrade(() => undefined, "Remove grade");
              select(null);
            }}
          >
            Clear
          </Button>
        )}
      </header>
      <svg
        ref={surface}
        viewBox={`0 0 ${wide} ${high}`}
        preserveAspectRatio="xMinYMin"
        onPointerDown={press}
        onPointerMove={move}
        onPointerUp={release}
        onDoubleClick={(event) => {
          const id = nodeAt(event);
          if (id !== undefined) toggle(id);
        }}
      >
        <title>The way of the picture</title>
        <g className="end">
          <rect x={8.5} y={ends.source[1] - 15.5} width={51} height={31} rx={4} />
          <text x={34} y={ends.source[1] + 4}>
            SOURCE
          </text>
        </g>
        <g className="end output">
          <rect x={ends.output[0] + 0.5} y={ends.output[1] - 15.5} width={53} height={31} rx={4} />
          <text x={ends.output[0] + 27} y={ends.output[1] + 4}>
            OUTPUT
          </text>
          <Port x={ends.output[0]} y={ends.output[1]} />
        </g>
        <path className="wire" d={wiresOf(grade, ends)} />
        {nodes.map((node, at) => (
          <NodeBox
            key={node.id}
            node={node}
            number={at + 1}
            active={node.id === selected}
            onSelect={() => select(node.id)}
            onRemove={() => void remove(node)}
          />
        ))}
        {drag?.kind === "wire" && <path className="wire loose" d={wire(outputPort(drag.node), drag.to)} />}
      </svg>
      <footer>
        {grade
          ? `${counted(nodes.length, "node")} · double-click a node to switch it off · right-click to delete`
          : hasClip
            ? "Click to start grading this clip"
            : "No clip"}
      </footer>
    </section>
  );
}

interface NodeBoxProps {
  readonly node: GradeNode;
  /**
   * Place in the list, counted from one. It is no identity: deleting an earlier node lowers it.
   */
  readonly number: number;
  readonly active: boolean;
  readonly onSelect: () => void;
  readonly onRemove: () => void;
}

/**
 * One node with its ports. The graph finds it again through its data-node attribute, on press,
 * release and double click alike, and the group named "out" marks where a press pulls a wire.
 * Neither may be dropped without changing those handlers.
 */
function NodeBox({ node, number, active, onSelect, onRemove }: NodeBoxProps) {
  const { id, label, kind, enabled, x, y } = node;
  // Mixers show their kind behind the number, as in "03 · layer".
  const mixer = kind === "corrector" ? "" : ` · ${kind}`;
  return (
    <g
      className={`node ${active ? "active" : ""} ${enabled ? "" : "off"}`}
      data-node={id}
      transform={`translate(${x} ${y})`}
      role="button"
      tabIndex={0}
      aria-label={label}
      aria-pressed={active}
      onKeyDown={(event) => {
        // Enter selects, and the deleting keys lead to the same question as a right click. Other
        // keys return before anything is stopped, so shortcuts still reach their handlers.
        if (event.key === "Enter") onSelect();
        else if (event.key === "Delete" || event.key === "Backspace") onRemove();
        else return;
        event.preventDefault();
        event.stopPropagation();
      }}
      onContextMenu={(event) => {
        // Keeps the browser's own menu from opening over the question.
        event.preventDefault();
        onRemove();
      }}
    >
      <title>{enabled ? label : `${label} (off)`}</title>
      <rect x={0.5} y={0.5} width={box.width - 1} height={box.height - 1} rx={4} />
      <text className="count" x={10} y={18}>
        {String(number).padStart(2, "0")}
        {mixer}
      </text>
      <text x={10} y={36}>
        {label.slice(0, 13)}
      </text>
      <text className="count badges" x={box.width - 10} y={18}>
        {badgesOf(node).join(" ")}
      </text>
      {inputPorts(node).map((port) => (
        <Port key={port} x={0} y={port} />
      ))}
      <g className="out">
        <Port x={box.width} y={box.height / 2} />
      </g>
    </g>
  );
}

/** Qualifier, window, LUT, colour space */
const badgesOf = ({ kind, qualifier, window, lut, csc }: GradeNode): readonly string[] =>
  kind === "corrector"
    ? [
        ...(qualifier.enabled ? ["Q"] : []),
        ...(window.type === "none" ? [] : ["W"]),
        ...(lut ? ["L"] : []),
        ...(Number(csc?.from ?? 0) ? ["C"] : []),
      ]
    : [];

/**
 * Two circles around one centre: the port as drawn, and a wider one of radius 8 as room for the
 * hand.
 */
const Port = ({ x, y }: { readonly x: number; readonly y: number }) => (
  <>
    <circle className="port" cx={x} cy={y} r={3} />
    <circle className="grip" cx={x} cy={y} r={8} />
  </>
);
