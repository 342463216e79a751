import { worldToScreen } from "../../../design/geometry.ts";
import { layerPointMapping } from "../../../design/layer-space.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { deletePathNode, insertPathNode, toggleNodeSmooth } from "../../../design/path-editing.ts";
import { nearestPathSegment } from "../../../design/path-length.ts";
import { vecAdd, vecLength, vecNormalize, vecScale, vecSub } from "../../../design/points.ts";
import type { Layer, PathNode, Point, VectorPath } from "../../../design/records/index.ts";
import { mapPathNodes } from "../../../design/vector-path.ts";
import { replaceVectorPath } from "../../../design/vector-tools/replace-path.ts";
import { useSlice } from "../../../kit/index.ts";
import { pointToLayerUnits } from "../../board/layer-units.ts";
import { type Board, memoryKey, type Press, type PressResult } from "../../board/types.ts";
import { getCanvasPrefs } from "../../editor/canvas-preferences.ts";

interface NodePlace {
  readonly layerID: string;
  readonly contour: number;
  readonly index: number;
}

const selectedNode = memoryKey<NodePlace | null>(null);

/** Screen pixels: a click so near to the line puts a node on it. */
const lineReach = 8;

type EditedLayer = Layer & { readonly path: VectorPath };

/** The path whose points are being edited. */
function editedPath(board: Board): EditedLayer | null {
  const layer = board.editable();
  const edits = board.editor.state.get().tool === "direct" && layer?.kind === "vector" && layer.path;
  return edits ? (layer as EditedLayer) : null;
}

/** Drags a node or one of its handles; Alt-click turns a corner into a curve and back. */
export function pathNode(board: Board, press: Press): PressResult {
  const grabbed = press.grabbed("data-node");
  const layer = editedPath(board);
  if (!grabbed || !layer) return undefined;
  const [contour, index, part] = grabbed.split(":") as [string, string, "node" | "in" | "out"];
  const place = { layerID: layer.id, contour: Number(contour), index: Number(index) };
  const node = layer.path.contours[place.contour]?.nodes[place.index];
  if (!node) return null;
  const { editor } = board;
  const artboard = board.activeBoard();
  const base = board.doc();
  board.memory(selectedNode).set(place);
  if (press.alt && part === "node") {
    const path = toggleNodeSmooth(layer.path, place.contour, place.index);
    editor.commit(replaceVectorPath(base, artboard, layer, path));
    return null;
  }
  const from = pointToLayerUnits(artboard, layer, press.point);
  editor.checkpoint();
  return {
    kind: "node",
    move: ({ point, alt }) => {
      const by = vecSub(pointToLayerUnits(artboard, layer, point), from);
      const moved = part === "node" ? moveNode(node, by) : moveHandle(node, part, by, alt);
      const path = withNode(layer.path, place, moved);
      editor.live(updateLayers(base, artboard.id, [layer.id], { path }));
    },
    release: () => {
      const edited = editedPath(board);
      const changed = edited && edited.path !== layer.path;
      editor.commit(changed ? replaceVectorPath(base, artboard, layer, edited.path) : board.doc());
    },
  };
}

const withNode = (path: VectorPath, { contour, index }: NodePlace, node: PathNode): VectorPath => ({
  ...path,
  contours: path.contours.map((line, at) =>
    at === contour ? { ...line, nodes: line.nodes.with(index, node) } : line,
  ),
});

const moveNode = (node: PathNode, by: Point): PathNode => ({
  ...node,
  ...vecAdd(node, by),
  in: node.in && vecAdd(node.in, by),
  out: node.out && vecAdd(node.out, by),
});

/** The other handle of a smooth node keeps its length and stays in line; Alt breaks them apart. */
function moveHandle(node: PathNode, part: "in" | "out", by: Point, alt: boolean): PathNode {
  const handle = vecAdd(node[part] ?? node, by);
  const otherPart = part === "in" ? "out" : "in";
  const other = node[otherPart];
  if (alt) return { ...node, [part]: handle, smooth: false };
  if (!node.smooth || !other) return { ...node, [part]: handle };
  const away = vecNormalize(vecSub(node, handle));
  return {
    ...node,
    [part]: handle,
    [otherPart]: vecAdd(node, vecScale(away, vecLength(vecSub(other, node)))),
  };
}

/** A click on the line itself adds a node there, without changing its shape. */
export function addPathNode(board: Board, press: Press): PressResult {
  const layer = editedPath(board);
  if (!layer) return undefined;
  const artboard = board.activeBoard();
  // As it lies on the board: in a flat box what is near in percent may be far away.
  const { toWorld } = layerPointMapping(artboard, layer);
  const found = nearestPathSegment(mapPathNodes(layer.path, toWorld), press.point);
  const { zoom } = board.editor.state.get().view;
  if (!found || found.distance * zoom >= lineReach) return undefined;
  const path = insertPathNode(layer.path, found.contour, found.segment, found.t);
  board.editor.commit(replaceVectorPath(board.doc(), artboard, layer, path));
  board.memory(selectedNode).set({ layerID: layer.id, contour: found.contour, index: found.segment + 1 });
  return null;
}

/** Removes the selected node; the last ones of a path stay. */
export function removePathNode(board: Board, event: KeyboardEvent): boolean {
  const place = board.memory(selectedNode).get();
  const layer = editedPath(board);
  if ((event.key !== "Backspace" && event.key !== "Delete") || !layer || place?.layerID !== layer.id)
    return false;
  const path = deletePathNode(layer.path, place.contour, place.index);
  if (path.contours.length) {
    board.editor.commit(replaceVectorPath(board.doc(), board.activeBoard(), layer, path));
  }
  board.memory(selectedNode).set(null);
  return true;
}

const ways: Readonly<Record<string, Point>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/** The arrow keys move the selected node as far as they move a layer; a run of presses is one step. */
export function nudgePathNode(board: Board, event: KeyboardEvent): boolean {
  const way = ways[event.key];
  const place = board.memory(selectedNode).get();
  const layer = editedPath(board);
  const isOnBoard = board.element()?.contains(event.target as Element);
  if (!way || !isOnBoard || !layer || place?.layerID !== layer.id) return false;
  const node = layer.path.contours[place.contour]?.nodes[place.index];
  if (!node || event.ctrlKey || event.metaKey || event.altKey) return false;
  const { nudge, bigNudge } = getCanvasPrefs();
  const artboard = board.activeBoard();
  const { toWorld, toLocal } = layerPointMapping(artboard, layer);
  const target = vecAdd(toWorld(node), vecScale(way, event.shiftKey ? bigNudge : nudge));
  const path = withNode(layer.path, place, moveNode(node, vecSub(toLocal(target), node)));
  const key = `nudge-node-${layer.id}-${place.contour}-${place.index}`;
  board.editor.commit(replaceVectorPath(board.doc(), artboard, layer, path), key);
  return true;
}

export function PathNodes({ board }: { readonly board: Board }) {
  const chosen = useSlice(board.memory(selectedNode), (state) => state);
  const layer = editedPath(board);
  if (!layer) return null;
  const { view } = board.editor.state.get();
  const { toWorld } = layerPointMapping(board.activeBoard(), layer);
  const place = (point: Point) => worldToScreen(view, toWorld(point));
  return (
    <g className="vm3-nodes">
      {layer.path.contours.flatMap(({ nodes }, contour) =>
        nodes.map((node, index) => {
          const active = chosen?.layerID === layer.id && chosen.contour === contour && chosen.index === index;
          const { x, y } = place(node);
          return (
            <g key={`${contour}:${index}`}>
              {active &&
                (["in", "out"] as const).map((part) => {
                  const handle = node[part] && place(node[part]);
                  return (
                    handle && (
                      <g key={part} className="handle">
                        <line x1={x} y1={y} x2={handle.x} y2={handle.y} />
                        <circle
                          data-node={`${contour}:${index}:${part}`}
                          cx={handle.x}
                          cy={handle.y}
                          r={4.5}
                        />
                      </g>
                    )
                  );
                })}
              <rect
                className={`node${active ? " active" : ""}${node.smooth ? " smooth" : ""}`}
                data-node={`${contour}:${index}:node`}
                x={x - 4.5}
                y={y - 4.5}
                width={9}
                height={9}
              >
                <title>Drag to move · Alt-click for a corner or curve · Delete removes it</title>
              </rect>
            </g>
          );
        }),
      )}
    </g>
  );
}
