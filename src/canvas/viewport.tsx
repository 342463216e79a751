import { memo, useLayoutEffect, useMemo, useRef } from "react";
import type { Artboard, View } from "../design/records/index.ts";
import { useSlice } from "../kit/index.ts";
import { type BoardEngine, createBoard } from "./board/board.ts";
import { canvasCursor } from "./board/canvas-cursor.ts";
import { useLiveGradeRedraw } from "./board/live-grade.ts";
import { useEditor, useEditorState } from "./editor/use-editor.ts";
import { Overlay } from "./overlay/overlay.tsx";
import { Scrollbars } from "./scrollbars.tsx";
import { TextEditor } from "./text-editor/text-editor.tsx";
import { canvasTools } from "./tools/registry.ts";
import "./canvas.css";

/** The endless board with every artboard of the design. */
export function CanvasViewport() {
  const editor = useEditor();
  const board = useMemo(() => createBoard(editor, canvasTools), [editor]);
  const element = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => board.attach(element.current!), [board]);
  useLiveGradeRedraw(board.redraw);
  const tool = useEditorState((state) => state.tool);
  const outlines = useEditorState((state) => state.options.outlines);
  const cursor = useCursor(board);
  return (
    <div
      ref={element}
      className={`vm3-viewport tool-${tool}${outlines ? " outlines" : ""}`}
      style={{ cursor }}
      tabIndex={-1}
      role="application"
      aria-label="Board"
      onContextMenu={(event) => {
        event.preventDefault();
        // A pen's second button is soon pressed by accident. A finger has no other way to the menu.
        const isTouch = (event.nativeEvent as PointerEvent).pointerType === "touch";
        if (!board.isDragging() || isTouch)
          editor.requests.contextMenu?.({ x: event.clientX, y: event.clientY });
      }}
      onDragOver={(event) => event.preventDefault()}
      onDrop={(event) => {
        event.preventDefault();
        board.drop(event.nativeEvent);
      }}
    >
      <World board={board} />
      <Overlay board={board} />
      <TextEditor board={board} />
      <Scrollbars setView={editor.setView} />
    </div>
  );
}

function useCursor(board: BoardEngine): string {
  const cursor = () => canvasCursor(board, board.tool());
  useEditorState(cursor);
  return useSlice(board.state, cursor);
}

/** Moves by a transform alone, so that panning and zooming draw nothing anew. */
function World({ board }: { readonly board: BoardEngine }) {
  const element = useRef<HTMLDivElement>(null);
  const artboards = useEditorState((state) => state.doc.artboards);
  const settled = useSlice(board.state, (state) => state.settledView);
  useLayoutEffect(() => {
    const place = () => {
      const { view, doc } = board.editor.state.get();
      const { style } = element.current!;
      style.transform = `translate(${view.x}px, ${view.y}px) scale(${view.zoom})`;
      // Only their squares need it, and it makes the browser look at the styles of all pages.
      if (doc.artboards.some(({ transparent }) => transparent)) style.setProperty("--zoom", `${view.zoom}`);
    };
    place();
    return board.editor.state.subscribe(place);
  }, [board]);
  useLayoutEffect(() => {
    // On whole pixels of the settled view alone, pages that touch would part by a line in some frames of a zoom.
    const joined = joinedPages(artboards, element.current!);
    if (!joined.length) return;
    let last = board.editor.state.get().view;
    return board.editor.state.subscribe(() => {
      const { view } = board.editor.state.get();
      if (view === last) return;
      last = view;
      for (const [artboard, page] of joined) page.style.transform = ontoPixels(view, artboard);
    });
  }, [board, artboards]);
  return (
    <div ref={element} className="vm3-world">
      {artboards.map(({ id, x, y, width, height }) => (
        <PageShadow key={id} x={x} y={y} width={width} height={height} />
      ))}
      {artboards.map((artboard) => (
        <Page
          key={artboard.id}
          board={board}
          id={artboard.id}
          x={artboard.x}
          y={artboard.y}
          width={artboard.width}
          height={artboard.height}
          transparent={!!artboard.transparent}
          transform={ontoPixels(settled, artboard)}
        />
      ))}
    </div>
  );
}

/** The artboards whose edge lies on another one's, with their elements */
function joinedPages(artboards: readonly Artboard[], world: HTMLElement): readonly [Artboard, HTMLElement][] {
  const [lefts, rights, tops, bottoms] = [
    new Set(artboards.map(({ x }) => x)),
    new Set(artboards.map(({ x, width }) => x + width)),
    new Set(artboards.map(({ y }) => y)),
    new Set(artboards.map(({ y, height }) => y + height)),
  ];
  const pages = world.querySelectorAll<HTMLElement>(".vm3-page");
  return artboards.flatMap((artboard, index) => {
    const { x, y, width, height } = artboard;
    const isJoined = rights.has(x) || lefts.has(x + width) || bottoms.has(y) || tops.has(y + height);
    return isJoined ? [[artboard, pages[index]!]] : [];
  });
}

/** Under all pages, so that none falls on a neighbour that touches. */
const PageShadow = memo(({ x, y, width, height }: Pick<Artboard, "x" | "y" | "width" | "height">) => (
  <div className="vm3-page-shadow" style={{ left: x, top: y, width, height }} />
));

type PageProps = Pick<Artboard, "id" | "x" | "y" | "width" | "height"> & {
  readonly board: BoardEngine;
  readonly transparent: boolean;
  readonly transform: string;
};

const Page = memo(function Page(props: PageProps) {
  const { board, id, x, y, width, height, transparent, transform } = props;
  const base = useRef<HTMLDivElement>(null);
  const detail = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => board.attachPage(id, base.current!, detail.current!), [board, id]);
  return (
    <div
      className={`vm3-page${transparent ? " transparent" : ""}`}
      style={{ left: x, top: y, width, height, transform }}
      data-board={id}
    >
      <div ref={base} className="vm3-picture vm3-base" />
      <div ref={detail} className="vm3-picture vm3-detail" hidden />
    </div>
  );
});

/**
 * Moves the edges of a page onto whole pixels of the screen: where two pages touch between two pixels, both would let
 * the ground shine through as a line.
 */
function ontoPixels(view: View, { x, y, width, height }: Artboard): string {
  const whole = (value: number) => Math.round(value * devicePixelRatio) / devicePixelRatio;
  const along = (origin: number, start: number, length: number): [shift: string, scale: string] => {
    const [from, to] = [origin + start * view.zoom, origin + (start + length) * view.zoom];
    const shown = Math.max(whole(to) - whole(from), 1 / devicePixelRatio);
    return [((whole(from) - from) / view.zoom).toFixed(4), (shown / (to - from)).toFixed(7)];
  };
  const [[left, across], [top, down]] = [along(view.x, x, width), along(view.y, y, height)];
  return `translate(${left}px, ${top}px) scale(${across}, ${down})`;
}
