/*
 * Puts a colour table on a photo, either one of the built-in film looks or a .cube file picked by
 * the user. Both end up as a filter of kind "lut", and changes to it pass through withTable, which
 * keeps a single table at the end of the list. The panel reads the present table from the filters
 * it is given and sends edits to the host. Previews are drawn from a reduced sample of the
 * picture, apart from the filters already on it.
 */
import { memo, useMemo, useRef } from "react";
import { errorText } from "../../base/error-text.ts";
import { once } from "../../base/once.ts";
import type { Filter } from "../../design/records/index.ts";
import { Button, FileInput, notify, PanelSection, Slider } from "../../kit/index.ts";
import { LookGrid } from "../../pickers/parts/look-grid.tsx";
import { percentText } from "../../pickers/parts/texts.ts";
import { decodeStoredLut, encodeStoredLut, readCubeLut } from "../../render/photo/colour-table.ts";
import { filmLookGroups, filmLooks } from "../../render/photo/film-looks.ts";
import { createFilter } from "../../render/photo/filter-catalogue.ts";
import { covering, gradedSample } from "./photo-sample.ts";
import { filtering, type LookEdit, type StudioHost, type StudioPhoto } from "./studio-photo.ts";

const isTable = ({ kind }: Filter) => kind === "lut";

/** A photo goes through one table at a time, after all other filters. */
const withTable = (make: (before: Filter | undefined) => Filter | null): LookEdit =>
  filtering((filters) => {
    // The maker gets the first table, or undefined if there is none, and answers with its
    // successor or null to remove it.
    const next = make(filters.find(isTable));
    // Drops each table found, not just the first, and appends the new one. A list of A, table, B
    // becomes A, B, new table.
    const others = filters.filter((filter) => !isTable(filter));
    return next ? [...others, next] : others;
  });

/** A film look in place of the present table; it keeps the intensity. */
export const withFilmLook = (mode: string): LookEdit =>
  withTable((before) =>
    before && !before.cube
      ? { ...before, on: true, mode }
      : { ...createFilter("lut"), mode, amount: before?.amount ?? 100 },
  );

/**
 * Unlike a film look, which takes over the present intensity, an imported table starts at 100.
 */
async function importCubeTable(file: File, host: StudioHost): Promise<void> {
  try {
    // Reading and encoding come before the edit, so a file that can't be parsed ends in the error
    // message and leaves the photo untouched.
    const cube = encodeStoredLut(readCubeLut(await file.text()));
    // "Warm.CUBE" is stored as "Warm"; the message below still shows the full file name.
    const lutName = file.name.replace(/\.cube$/i, "");
    host.edit(withTable(() => ({ ...createFilter("lut"), cube, lutName, amount: 100 })));
    notify(`LUT “${file.name}” applied.`);
    // The first drawing finds it ready.
    decodeStoredLut(cube);
  } catch (error) {
    // Shows the text for the error that was thrown; the sentence given here is handed along for
    // errorText to use.
    notify(errorText(error, "That .cube file couldn't be read."), "error");
  }
}

interface ColourTablesProps extends Pick<StudioPhoto, "filters" | "picture"> {
  readonly host: StudioHost;
}

/** Film looks, each shown on the photo itself, and colour tables of the user's own */
export const ColourTables = memo(function ColourTables({ filters, picture, host }: ColourTablesProps) {
  const chooser = useRef<HTMLInputElement>(null);
  // Undefined without a table, and then the name, the Remove button and the intensity slider are
  // left out.
  const table = filters?.find(isTable);
  // A film table that has no mode counts as the first look. An imported one marks no look by its
  // mode.
  const active = table && !table.cube ? (table.mode ?? filmLooks[0]!.id) : "";
  // Depends on the picture alone, so moving the intensity or changing other filters doesn't
  // rebuild the previews.
  const groups = useMemo(() => {
    // The sample is made when the first look is drawn and then shared by the looks of all groups.
    const sample = once(() => picture && covering(picture));
    return filmLookGroups.map((group) => ({
      group,
      looks: filmLooks
        .filter((look) => look.group === group)
        .map(({ id, name, note, swatch }) => ({
          id,
          name,
          title: note,
          swatch,
          // Shows the look at full strength by itself, whatever intensity and other filters the
          // photo has. Without a picture the filter list is empty.
          draw: () =>
            gradedSample(sample(), { filters: picture ? [{ id, kind: "lut", mode: id, amount: 100 }] : [] }),
        })),
    }));
  }, [picture]);
  return (
    <PanelSection id="photo-luts" title="LUTs">
      {table && (
        <>
          <div className="vm3-table-name">
            <b>
              {table.cube ? table.lutName || "Your LUT" : filmLooks.find(({ id }) => id === active)?.name}
            </b>
            <Button kind="quiet" onClick={() => host.edit(withTable(() => null))}>
              Remove
            </Button>
          </div>
          <Slider
            label="Intensity"
            min={0}
            max={100}
            reset={100}
            value={table.amount}
            format={percentText}
            onChange={(amount) => host.edit(withTable((before) => (before ? { ...before, amount } : null)))}
            {...host.gesture}
          />
        </>
      )}
      {groups.map(({ group, looks }) => (
        <div key={group} className="vm3-part">
          <h3>{group}</h3>
          <LookGrid
            label={group}
            looks={looks}
            active={active}
            onPick={(id) => host.edit(withFilmLook(id))}
          />
        </div>
      ))}
      <Button kind="quiet" className="vm3-photo-link" icon="upload" onClick={() => chooser.current!.click()}>
        Import a .cube LUT…
      </Button>
      <FileInput ref={chooser} hidden accept=".cube" onFiles={([file]) => void importCubeTable(file, host)} />
    </PanelSection>
  );
});
