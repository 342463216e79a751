import type { CSSProperties } from "react";
import { presetOfTemplate } from "../../design/templates/starter-document.ts";
import { templateCatalog } from "../../design/templates/template-catalog.ts";
import { newFromTemplate } from "../tabs/new-designs.ts";
import { MyTemplates, myTemplates, useMyTemplates } from "./my-templates.tsx";
import { templatesOf } from "./template-thumbnails.ts";

const filters = [...new Set(["Featured", "Magazine", ...templateCatalog.map(({ category }) => category)])];

interface TemplateTilesProps {
  readonly filter: string;
  readonly onFilter: (filter: string) => void;
  readonly thumbnails: ReadonlyMap<string, string>;
  /** Closes the dialog and then runs what it is given */
  readonly leave: (action: () => void) => void;
}

export function TemplateTiles({ filter, onFilter, thumbnails, leave }: TemplateTilesProps) {
  const own = useMyTemplates();
  const shown = own.list.length ? [myTemplates, ...filters] : filters;
  return (
    <>
      <div className="vd-filters">
        {shown.map((name) => (
          <button type="button" key={name} aria-pressed={name === filter} onClick={() => onFilter(name)}>
            {name}
          </button>
        ))}
      </div>
      {filter === myTemplates && <MyTemplates {...own} leave={leave} />}
      <div className="vd-templates">
        {templatesOf(filter).map((template) => {
          const picture = thumbnails.get(template.id);
          const { width, height } = presetOfTemplate(template);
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
              onClick={() => leave(() => void newFromTemplate(template, presetOfTemplate(template)))}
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
