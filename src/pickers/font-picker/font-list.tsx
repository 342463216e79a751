import { type KeyboardEvent, useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react";
import { errorText } from "../../base/error-text.ts";
import { TextField, VirtualList, type VirtualListHandle } from "../../kit/index.ts";
import { fontCatalogue } from "../../render/text/fonts/catalogue.ts";
import { deleteFontFamilyFiles } from "../../render/text/fonts/computer-font-files.ts";
import {
  getComputerFonts,
  removeComputerFont,
  subscribeComputerFonts,
} from "../../render/text/fonts/computer-fonts.ts";
import { cleanFamily } from "../../render/text/fonts/css-font.ts";
import { injectWebFonts } from "../../render/text/fonts/faces.ts";
import { recentFonts } from "../../render/text/fonts/recent-fonts.ts";
import { toggleFavouriteFont, useFavourites } from "../../store/favourites.ts";
import { AddFonts } from "./add-fonts.tsx";
import { computerGroup, type FontGroup, fontGroups, type ListedFont } from "./font-groups.ts";

interface FontListProps {
  readonly value: string;
  readonly used: readonly string[];
  readonly notify?: ((text: string) => void) | undefined;
  readonly onChoose: (family: string) => void;
  readonly onClose: () => void;
}

type Row = { readonly head: string } | (ListedFont & { readonly head?: undefined });

/** px */
const headHeight = 28;
const fontHeight = 30;

/** A name shown in its own face, as a style property takes it */
export const faceOf = (family: string): string => `"${cleanFamily(family)}", var(--font)`;

export const useComputerFonts = () => useSyncExternalStore(subscribeComputerFonts, getComputerFonts);

/** The font of exactly that name, or else the first one in the list */
function bestFor(search: string, rows: readonly Row[]): number {
  const name = search.trim().toLowerCase();
  const exact = rows.findIndex((row) => row.head === undefined && row.family.toLowerCase() === name);
  return exact < 0 ? rows.findIndex((row) => row.head === undefined) : exact;
}

export function FontList({ value, used, notify, onChoose, onClose }: FontListProps) {
  const [search, setSearch] = useState("");
  const [pointed, setPointed] = useState<number | null>(null);
  const [error, setError] = useState("");
  const [recent] = useState(recentFonts);
  const computer = useComputerFonts();
  const favourites = useFavourites();
  const list = useRef<VirtualListHandle>(null);
  const field = useRef<HTMLInputElement>(null);

  const rows = useMemo(
    () => rowsOf(fontGroups(search, { used, recent, favourites, computer, catalogue: fontCatalogue })),
    [search, used, recent, favourites, computer],
  );
  const heightOf = useMemo(() => (index: number) => (rows[index]?.head ? headHeight : fontHeight), [rows]);
  const current = rows.findIndex((row) => row.head === undefined && row.family === value);

  useEffect(() => {
    field.current!.focus();
    void injectWebFonts();
  }, []);
  const [opened] = useState(current);
  useEffect(() => {
    if (opened >= 0) list.current!.reveal(opened);
  }, [opened]);

  const choose = (family: string) => {
    onChoose(family);
    onClose();
  };
  const press = (event: KeyboardEvent) => {
    const way = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    const row = rows[pointed ?? (search ? bestFor(search, rows) : -1)];
    if (event.key === "Enter" && row && !row.head) choose((row as ListedFont).family);
    else if (way) {
      let next = (pointed ?? (search ? -1 : current)) + way;
      while (rows[next]?.head) next += way;
      if (!rows[next]) return;
      setPointed(next);
      list.current!.reveal(next);
    } else return;
    event.preventDefault();
    event.stopPropagation();
  };
  const attempt = async (work: () => unknown) => {
    try {
      const told = await work();
      setError("");
      if (typeof told === "string") notify?.(told);
    } catch (failure) {
      setError(errorText(failure, "That font couldn't be added."));
    }
  };

  return (
    <>
      <TextField
        ref={field}
        label="Find a font"
        placeholder="Find a font"
        icon="search"
        value={search}
        onKeyDown={press}
        onChange={(text) => {
          setSearch(text);
          setPointed(null);
        }}
      />
      <AddFonts attempt={attempt} onChoose={onChoose} onClearError={() => setError("")} />
      {error && (
        <p className="vm3-error" role="alert">
          {error}
        </p>
      )}
      {rows.length === 0 && <p className="vm3-hint">No font here is called “{search}”.</p>}
      <VirtualList
        ref={list}
        className="vm3-font-list"
        count={rows.length}
        rowHeight={heightOf}
        row={(index) => {
          const row = rows[index];
          if (row.head !== undefined) return <GroupHead name={row.head} />;
          return (
            <FontRow
              font={row}
              active={row.family === value}
              pointed={index === pointed}
              liked={favourites.fonts.includes(row.family)}
              onChoose={choose}
              onRemove={() =>
                attempt(() =>
                  row.source === "file" ? deleteFontFamilyFiles(row.family) : removeComputerFont(row.family),
                )
              }
            />
          );
        }}
      />
    </>
  );
}

const rowsOf = (groups: readonly FontGroup[]): Row[] =>
  groups.flatMap(({ name, fonts }): Row[] => [{ head: name }, ...fonts]);

const GroupHead = ({ name }: { readonly name: string }) => (
  <h3>
    {name}
    {name === computerGroup && (
      <span title="Exports draw with these. Someone opening this design elsewhere sees a stand-in unless they have the font too.">
        {" "}
        · only on this computer
      </span>
    )}
  </h3>
);

interface FontRowProps {
  readonly font: ListedFont;
  readonly active: boolean;
  readonly pointed: boolean;
  readonly liked: boolean;
  readonly onChoose: (family: string) => void;
  readonly onRemove: () => void;
}

function FontRow({ font, active, pointed, liked, onChoose, onRemove }: FontRowProps) {
  const { family, source } = font;
  return (
    <div className={`vm3-font-row ${active ? "active" : ""} ${pointed ? "pointed" : ""}`}>
      <button
        type="button"
        aria-pressed={active}
        style={{ fontFamily: faceOf(family) }}
        onClick={() => onChoose(family)}
      >
        {family}
      </button>
      <button
        type="button"
        className={`star ${liked ? "on" : ""}`}
        title={liked ? "Remove from favourites" : "Add to favourites"}
        aria-label={liked ? `Remove ${family} from favourites` : `Add ${family} to favourites`}
        onClick={() => toggleFavouriteFont(family)}
      >
        {liked ? "★" : "☆"}
      </button>
      {source && (
        <button
          type="button"
          title="Remove from Vemble (the font stays on your computer)"
          aria-label={`Remove ${family} from Vemble`}
          onClick={onRemove}
        >
          ×
        </button>
      )}
    </div>
  );
}
