import { useDeferredValue, useLayoutEffect, useRef } from "react";
import { counted } from "../../base/counted.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { Button, Icon, SegmentedControl, TextField, useSlice } from "../../kit/index.ts";
import {
  type ArtAsset,
  artCategoryCounts,
  artLicenceLine,
  assetCatalog,
} from "../../render/library-art/catalog/asset-catalog.ts";
import { categoryPreviews, libraryBrowseSections } from "../../render/library-art/catalog/browse.ts";
import { kept } from "../kept.ts";
import { LibraryPanel } from "../library-panel.tsx";
import { Piece } from "./piece.tsx";
import { placeElement } from "./place-element.ts";
import { RecentPieces } from "./recent-pieces.tsx";
import { batch, type ElementsMode, elementsView, look, resultsOf } from "./view.ts";
import "./elements-panel.css";

/** The built-in art: browse by category, search, and lay pieces onto the page by a press or a drag. */
export function ElementsPanel() {
  const view = useSlice(elementsView, (all) => all);
  const { recent, favourites } = useSlice(kept, (all) => all);
  const body = useRef<HTMLDivElement>(null);
  const { mode, search, category } = view;
  const searching = search.trim() !== "";
  const browsing = mode === "all" && !searching && !category;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another view begins at its top
  useLayoutEffect(() => void body.current?.scrollTo(0, 0), [mode, category, search]);
  const tabLabel = (word: string, { length }: readonly unknown[]) => (length ? `${word} · ${length}` : word);
  return (
    <LibraryPanel
      title="Elements"
      icon="sticker"
      body={body}
      head={
        <>
          <TextField
            icon="search"
            label="Search elements"
            placeholder={`Search ${assetCatalog.length} elements`}
            value={search}
            onChange={(text) => look({ search: text })}
          />
          <SegmentedControl<ElementsMode>
            label="Show"
            value={mode}
            options={[
              { value: "all", label: "All" },
              { value: "recent", label: tabLabel("Recent", recent) },
              { value: "favourites", label: tabLabel("Favourites", favourites) },
            ]}
            onChange={(next) => look({ mode: next })}
          />
        </>
      }
    >
      {browsing && <Sections />}
      {mode === "recent" && <RecentPieces />}
      {mode === "all" && !searching && category && <CategoryHead category={category} />}
      {!browsing && mode !== "recent" && <Results pieces={resultsOf(view, favourites)} />}
    </LibraryPanel>
  );
}

const Sections = () =>
  libraryBrowseSections.map(({ title, items }) => (
    <section key={title}>
      <h3>{title}</h3>
      <div className="vm3-packs" data-arrows>
        {items.map((category) => (
          <button type="button" key={category} className="vm3-pack" onClick={() => look({ category })}>
            <span className={layoutOf(category)}>
              {categoryPreviews[category]?.map(({ id, thumb }) => (
                <img key={id} src={thumb} alt="" loading="lazy" decoding="async" draggable={false} />
              ))}
            </span>
            <b>{category}</b>
            <small>{artCategoryCounts[category]}</small>
          </button>
        ))}
      </div>
    </section>
  ));

/** Categories whose pieces are painted to the edges */
const edgeToEdge: ReadonlySet<string> = new Set(["Patterns", "Backgrounds", "Textures"]);

/** Four tall pieces stand side by side, four wide ones lie under each other. */
function layoutOf(category: string): string {
  if (edgeToEdge.has(category)) return "full";
  const shapes = categoryPreviews[category]!.map(({ width, height }) => width / height);
  if (shapes.every((shape) => shape < 0.7)) return "tall";
  return shapes.every((shape) => shape > 2) ? "wide" : "";
}

function CategoryHead({ category }: { readonly category: string }) {
  const open = useRef<HTMLButtonElement>(null);
  const siblings = libraryBrowseSections.find(({ items }) => items.includes(category))?.items ?? [];
  // biome-ignore lint/correctness/useExhaustiveDependencies: the open one stands in the middle
  useLayoutEffect(
    () => void open.current?.scrollIntoView({ block: "nearest", inline: "center" }),
    [category],
  );
  return (
    <div className="vm3-pack-head">
      <button type="button" onClick={() => look({ category: null })}>
        <Icon name="back" size={16} />
        All elements
      </button>
      <h2>
        {category} <small>{artCategoryCounts[category]}</small>
      </h2>
      {siblings.length > 1 && (
        <div className="vm3-strip" data-arrows>
          {siblings.map((sibling) => (
            <button
              type="button"
              key={sibling}
              ref={sibling === category ? open : undefined}
              aria-pressed={sibling === category}
              onClick={() => look({ category: sibling })}
            >
              {sibling}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}

/** As many as a high window shows: they follow a key at once, the others a moment later. */
const inSight = 30;

function Results({ pieces }: { readonly pieces: readonly ArtAsset[] }) {
  const editor = useEditor();
  const { mode, search, shown } = useSlice(elementsView, (all) => all);
  const most = useDeferredValue(search) === search ? shown : inSight;
  const favourites = useSlice(kept, (all) => all.favourites);
  if (!pieces.length)
    return (
      <p>
        {mode === "favourites" && !search.trim()
          ? "Tap ♥ on any element to keep it here."
          : "Nothing matches that search."}
      </p>
    );
  return (
    <>
      {mode === "all" && search.trim() && (
        <p>
          {counted(pieces.length, "result")} for “{search.trim()}”
        </p>
      )}
      <div className="vm3-pieces" data-arrows>
        {pieces.slice(0, most).map((art) => (
          <Piece
            key={art.id}
            art={art}
            favourite={favourites.includes(`vemble:${art.id}`)}
            full={edgeToEdge.has(art.category)}
            place={() => void placeElement(editor, art.id)}
          />
        ))}
      </div>
      {pieces.length > shown && (
        <Button onClick={() => elementsView.patch({ shown: shown + batch })}>Show more</Button>
      )}
      {pieces.some(({ license }) => license === "CC0") && (
        <p title={artLicenceLine}>
          Vemble's painted art is <b>CC0</b>: free for any use, including things you sell. No credit needed.
        </p>
      )}
    </>
  );
}
