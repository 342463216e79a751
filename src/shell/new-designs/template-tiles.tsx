/*
 * Shows the filter buttons and the template tiles, and starts a new design from the tile that is
 * clicked. Filter and thumbnails belong to the parent, while the paper size is state kept here and
 * is US Letter again after a new mount. The user's own templates come in as one more filter,
 * backed by the list that `useMyTemplates` reads. Tiles of both kinds act through `leave`, so the
 * dialog is closed before a design opens.
 */
import { type CSSProperties, useState } from "react";
import { isMagazineTemplate } from "../../design/magazines.ts";
import { canvasPresetById } from "../../design/sizes/canvas-presets.ts";
import { presetOfTemplate } from "../../design/templates/starter-document.ts";
import { type TemplateEntry, templateCatalog } from "../../design/templates/template-catalog.ts";
import { SegmentedControl } from "../../kit/index.ts";
import { newFromTemplate } from "../tabs/new-designs.ts";
import { MyTemplates, myTemplates, useMyTemplates } from "./my-templates.tsx";
import { templatesOf } from "./template-thumbnails.ts";

/**
 * A Set keeps the place of the first occurrence, so "Featured" and "Magazine" lead and the
 * categories follow in the catalogue's order, each once.
 */
const filters = [...new Set(["Featured", "Magazine", ...templateCatalog.map(({ category }) => category)])];

/**
 * The values are preset ids that go to `canvasPresetById`, so they can't be renamed here alone.
 */
const papers = [
  { value: "magazine-letter", label: "US Letter", title: "8.5 × 11 inches" },
  { value: "magazine-a4", label: "A4", title: "210 × 297 mm" },
] as const;

interface TemplateTilesProps {
  readonly filter: string;
  readonly onFilter: (filter: string) => void;
  readonly thumbnails: ReadonlyMap<string, string>;
  /** Closes the dialog and then runs what it is given */
  readonly leave: (action: () => void) => void;
}

export function TemplateTiles({ filter, onFilter, thumbnails, leave }: TemplateTilesProps) {
  const own = useMyTemplates();
  const [paper, setPaper] = useState<(typeof papers)[number]["value"]>("magazine-letter");
  // Magazines follow the chosen paper, both in the shape of the tile and in the design that is
  // made. This holds under every filter, also where the paper control isn't shown.
  const presetFor = (template: TemplateEntry) =>
    isMagazineTemplate(template) ? canvasPresetById(paper) : presetOfTemplate(template);
  // The list is empty until the first read has ended, so this button may join the others a moment
  // later. It goes again with the last template, which is why `onNone` moves on to the first of
  // `filters`.
  const shown = own.list.length ? [myTemplates, ...filters] : filters;
  return (
    <>
      <div className="vd-filters" data-arrows>
        {shown.map((name) => (
          <button type="button" key={name} aria-pressed={name === filter} onClick={() => onFilter(name)}>
            {name}
          </button>
        ))}
      </div>
      {filter === myTemplates && <MyTemplates {...own} onNone={() => onFilter(filters[0]!)} leave={leave} />}
      {filter === "Magazine" && (
        <div className="vd-paper">
          <span>Paper</span>
          <SegmentedControl label="Paper" value={paper} options={papers} onChange={setPaper} />
        </div>
      )}
      <div className="vd-templates" data-arrows>
        {templatesOf(filter).map((template) => {
          // Undefined until the thumbnail has been drawn; until then the tile shows an empty
          // element with the template's paper and accent colours at hand.
          const picture = thumbnails.get(template.id);
          const { width, height } = presetFor(template);
          const look = {
            "--paper": template.paper,
            "--accent-bar": template.accent,
            "--ratio": width / height,
          } as CSSProperties;
          return (
            <button
              type="button"
              key={template.id}
              className={width > height ? "wide" : ""}
              onClick={() => leave(() => void newFromTemplate(template, presetFor(template)))}
            >
              <span className="picture">
                <span style={look}>{picture ? <img src={picture} alt="" /> : <i />}</span>
              </span>
              <b>{template.name}</b>
              <small>{template.description}</small>
            </button>
          );
        })}
      </div>
    </>
  );
}
