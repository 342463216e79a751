import { useState } from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import {
  arrangePages,
  artboardGap,
  layoutArtboardsFeed,
  layoutArtboardsInRows,
} from "../../design/artboard-layout.ts";
import { syncActiveArtboard } from "../../design/document.ts";
import { ownPages } from "../../design/own-pages.ts";
import type { Design } from "../../design/records/index.ts";
import { Button, NumberField, PanelSection, SegmentedControl } from "../../kit/index.ts";

type Layout = "row" | "grid" | "feed";

const layouts = [
  { value: "row", label: "In a row" },
  { value: "grid", label: "Grid" },
  {
    value: "feed",
    label: "Feed grid",
    title: "Instagram order: artboard 1 bottom-right, then leftwards and up — post them in number order",
  },
] as const;

export function ArrangeArtboards() {
  const editor = useEditor();
  const [layout, setLayout] = useState<Layout>("row");
  const [columns, setColumns] = useState(3);
  const [gap, setGap] = useState(artboardGap);
  const arrange = (space: number) =>
    editor.commit(arrangeArtboards(editor.state.get().doc, layout, columns, space));
  return (
    <PanelSection id="arrange-artboards" title="Arrange" defaultOpen={false}>
      <SegmentedControl label="Layout" value={layout} options={layouts} onChange={setLayout} />
      {layout === "feed" && (
        <p>
          Instagram puts the newest post top-left, so artboard 1 goes bottom-right. Post them in artboard
          order and the picture comes together.
        </p>
      )}
      <div className="vm3-two">
        <NumberField label="Spacing (px)" min={0} max={2000} value={gap} onChange={setGap} />
        {layout !== "row" && (
          <NumberField label="Columns" min={1} max={9} precision={0} value={columns} onChange={setColumns} />
        )}
      </div>
      <div className="vm3-row">
        <Button onClick={() => arrange(gap)}>Arrange</Button>
        <Button
          kind="quiet"
          title="Artboards touch edge to edge, so art can run across them (a seamless carousel or feed grid)"
          onClick={() => {
            setGap(0);
            arrange(0);
          }}
        >
          Touching · 0 px
        </Button>
      </div>
    </PanelSection>
  );
}

/** Keeps the first artboard's place. Touching artboards become one running picture. */
export function arrangeArtboards(doc: Design, layout: Layout, columns: number, gap: number): Design {
  const { artboards, carousel } = doc;
  const [first] = ownPages(artboards);
  const laid = arrangePages(artboards, (pages) =>
    layout === "feed"
      ? layoutArtboardsFeed(pages, columns, gap)
      : layoutArtboardsInRows(pages, layout === "row" ? pages.length : columns, gap),
  );
  return syncActiveArtboard({
    ...doc,
    artboards: laid.map((board) => ({
      ...board,
      x: board.x + (first?.x ?? 0),
      y: board.y + (first?.y ?? 0),
    })),
    carousel: gap === 0 ? { ...carousel, enabled: true, continuity: true } : carousel,
  });
}
