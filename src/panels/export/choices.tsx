import type { Design } from "../../design/records/index.ts";
import { Button, CheckBox, Icon } from "../../kit/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { useThumbnails } from "./thumbnails.ts";

interface ChoiceProps {
  readonly doc: Design;
  /** Ids */
  readonly chosen: readonly string[];
  readonly onChange: (chosen: string[]) => void;
}

export function ArtboardChoice({
  doc,
  images,
  chosen,
  onChange,
}: ChoiceProps & { readonly images: ImageCache }) {
  const thumbnails = useThumbnails(doc, images, doc.artboards.length > 1 ? 220 : 660);
  const all = doc.artboards.map(({ id }) => id);
  const toggle = (id: string, on: boolean) =>
    onChange(all.filter((other) => (other === id ? on : chosen.includes(other))));
  return (
    <>
      <div className="vm3-row">
        <Button kind="quiet" onClick={() => onChange(all)}>
          All
        </Button>
        <Button kind="quiet" onClick={() => onChange([])}>
          None
        </Button>
        <small>
          {chosen.length} of {all.length} selected
        </small>
      </div>
      <ul className="vm3-export-boards">
        {doc.artboards.map(({ id, name, width, height, print, transparent }, index) => (
          <li key={id}>
            <label className="vm3-check">
              <span
                className={transparent ? "clear" : ""}
                style={{ "--shape": width / height } as React.CSSProperties}
              >
                {thumbnails.has(id) && <img src={thumbnails.get(id)} alt="" />}
              </span>
              <input
                type="checkbox"
                checked={chosen.includes(id)}
                onChange={(event) => toggle(id, event.currentTarget.checked)}
              />
              <b title={name}>
                {index + 1}. {name}
              </b>
              <small>
                {width} × {height}
                {print && " · print"}
              </small>
            </label>
          </li>
        ))}
      </ul>
    </>
  );
}

export function AssetChoice({ doc, chosen, onChange }: ChoiceProps) {
  const marks = doc.exportAssets ?? [];
  if (!marks.length)
    return (
      <div className="vm3-export-empty">
        <Icon name="export" size={24} />
        <b>No assets marked yet</b>
        <p>
          Select a layer or group, then tick “Mark for asset export” in the Design panel (or Object → Mark for
          export). Each one exports trimmed to its own edges.
        </p>
      </div>
    );
  return (
    <ul className="vm3-export-assets">
      {marks.map(({ layerID, boardID, name }) => (
        <li key={layerID}>
          <CheckBox
            label={name}
            checked={chosen.includes(layerID)}
            onChange={(on) =>
              onChange(on ? [...chosen, layerID] : chosen.filter((other) => other !== layerID))
            }
          />
          <small>{doc.artboards.find(({ id }) => id === boardID)?.name}</small>
        </li>
      ))}
    </ul>
  );
}
