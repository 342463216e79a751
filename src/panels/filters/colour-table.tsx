/*
 * Lets the user choose the colour table of a filter, either a built-in film look or a .cube file.
 * Both ways end in one onChange patch: a look is stored as mode, a file as an encoded cube with
 * its name. A cube takes precedence in what is shown as active, so picking a look also clears cube
 * and lutName.
 */
import { useMemo, useRef } from "react";
import type { Filter } from "../../design/records/index.ts";
import { Button, FileInput, notify } from "../../kit/index.ts";
import { LookGrid } from "../../pickers/parts/look-grid.tsx";
import { encodeStoredLut, readCubeLut } from "../../render/photo/colour-table.ts";
import { filmLooks } from "../../render/photo/film-looks.ts";
import { createFilter } from "../../render/photo/filter-catalogue.ts";
import { gradedSample, usePhotoSample } from "../photo/photo-sample.ts";

interface ColourTableProps {
  readonly filter: Filter;
  readonly onChange: (patch: Partial<Filter>) => void;
}

/** What a new colour grade begins with: without a table it would change nothing. */
export const firstTable = { mode: filmLooks[0].id } as const;

/** Film looks, and colour tables of the user's own */
export function ColourTable({ filter, onChange }: ColourTableProps) {
  const sample = usePhotoSample();
  const chooser = useRef<HTMLInputElement>(null);
  // Rebuilt only when the sample picture changes, as each draw function holds on to that sample.
  const looks = useMemo(
    () =>
      filmLooks.map(({ id, name, note }) => ({
        id,
        name,
        title: note,
        draw: () => gradedSample(sample, { filters: [{ ...createFilter("lut"), mode: id }] }),
      })),
    [sample],
  );
  const read = async (file: File) => {
    try {
      // Reading and encoding finish before onChange is called, so a file that fails leaves the
      // filter as it was.
      const cube = encodeStoredLut(readCubeLut(await file.text()));
      onChange({ cube, lutName: file.name.replace(/\.cube$/i, "") });
    } catch (error) {
      // An error's own message is shown if it has one; anything else thrown gets the general
      // sentence.
      notify((error instanceof Error && error.message) || "That .cube file couldn't be read.", "error");
    }
  };
  return (
    <>
      <LookGrid
        strip
        label="Film looks"
        looks={looks}
        active={filter.cube ? "" : filter.mode}
        onPick={(mode) => onChange({ mode, cube: undefined, lutName: undefined })}
      />
      <div className="vm3-chips">
        <Button kind="quiet" icon="upload" onClick={() => chooser.current!.click()}>
          {filter.lutName ?? "Your own .cube file"}
        </Button>
        <FileInput ref={chooser} hidden accept=".cube" onFiles={([file]) => void read(file)} />
      </div>
    </>
  );
}
