/*
 * Shows the facts of the active photo and lets the user judge, tag, collect and develop it. What
 * is displayed comes from that one photo, while flags, labels, keywords and collections are
 * written to all of the library's targets, which may be several. The targets are fetched at the
 * moment of the change, not kept from the last render. With no active photo, a hint with the
 * keyboard shortcuts takes the panel's place.
 */
import { Fragment, useEffect, useState } from "react";
import { formatBytes } from "../../base/format-bytes.ts";
import { desktop } from "../../bridge/desktop.ts";
import { cameraCaption, parseExifDateTime } from "../../formats/camera-raw/camera-facts.ts";
import { Button, CheckBox, Icon, TextField } from "../../kit/index.ts";
import { PhotoHistogram } from "../../panels/photo/histogram.tsx";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { Flags } from "../parts/flags.tsx";
import { LabelSwatches } from "../parts/labels.tsx";
import { Shot } from "../parts/shot.tsx";
import { Stars } from "../parts/stars.tsx";
import { useThumbnail } from "../photos/use-pictures.ts";
import { type PhotoDoors, photoActs, runAct } from "./photo-acts.ts";
import { QuickDevelop } from "./quick-develop.tsx";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./info-panel.css";

const aboutRaw =
  "Camera RAW: the Vemble desktop app develops RAW at full quality (macOS's own engine on a Mac; on Windows, Microsoft's free Raw Image Extension). Here Vemble uses each RAW file's full-size built-in preview.";

/**
 * Only text for the hint; nothing here listens to these keys. None of the names is a bare whole
 * number, which an object would list first, so they appear in the order written.
 */
const keys = {
  "0–5": "stars",
  P: "pick",
  X: "reject",
  U: "unflag",
  "6–9": "colour labels",
  "← →": "move",
  "Enter or E": "look closer",
  C: "compare",
  D: "develop",
} as const;

/**
 * The doors are passed on untouched to the acts at the foot. The note on RAW appears only if the
 * photo is RAW and the bridge has no decodeRaw.
 */
export function InfoPanel(doors: PhotoDoors) {
  const library = useLibrary();
  const photo = useLibraryState((state) => library.active(state));
  return (
    <aside className="info" aria-label="Photo">
      {photo ? (
        <>
          <div className="about vm3-scroller">
            <About photo={photo} />
            <Keywords photo={photo} />
            <Collections photo={photo} />
            <QuickDevelop photo={photo} />
            {photo.raw && !desktop().decodeRaw && <p className="facts">{aboutRaw}</p>}
          </div>
          <Acts photo={photo} {...doors} />
        </>
      ) : (
        <div className="hint">
          <p>Select a photo to rate it, add keywords, quick-develop it or open it in the editor.</p>
          <dl>
            {Object.entries(keys).map(([key, act]) => (
              <Fragment key={key}>
                <dt>{key}</dt>
                <dd>{act}</dd>
              </Fragment>
            ))}
          </dl>
        </div>
      )}
    </aside>
  );
}

function About({ photo }: { readonly photo: PhotoRecord }) {
  const library = useLibrary();
  // Above 1, the heading tells the number of photos, and the active photo's name moves into the
  // line of facts.
  const count = useLibraryState((state) => library.targets(state).length);
  // The flag and label shown are the active photo's, and they decide for all targets: picking the
  // colour that it already has clears the label on every one of them.
  const { name, width, height, raw, size, taken, exif, flag, label } = photo;
  const camera = cameraCaption(exif);
  // The camera's day, wherever the photo was imported
  const day = parseExifDateTime(exif.taken) ?? taken;
  // Facts that do not apply come out as false or undefined and are filtered away before joining,
  // so no stray dots remain.
  const facts = [
    count > 1 && name,
    `${width} × ${height}`,
    raw && "RAW",
    formatBytes(size),
    day !== undefined && new Date(day).toLocaleDateString(),
  ];
  return (
    <>
      <div className="proof">
        <Shot bare photo={photo} />
      </div>
      <Tones photo={photo} />
      <b className="name" title={name}>
        {count > 1 ? `${count} photos selected` : name}
      </b>
      <p className="facts">{facts.filter(Boolean).join(" · ")}</p>
      {camera && <p className="facts">{camera}</p>}
      <div className="verdict">
        <Stars large photo={photo} />
        <span className="vm3-grow" />
        <Flags flag={flag} onFlag={(next) => void library.change(library.targets(), { flag: next })} />
      </div>
      <div className="verdict swatches">
        <LabelSwatches
          keys
          value={label}
          onPick={(next) => void library.change(library.targets(), { label: next === label ? null : next })}
        />
      </div>
    </>
  );
}

/** Of the small picture as it is developed */
function Tones({ photo }: { readonly photo: PhotoRecord }) {
  const address = useThumbnail(photo);
  // Keeps the last decoded picture while the next one loads, so the histogram does not go blank in
  // between.
  const [picture, setPicture] = useState<HTMLImageElement | null>(null);
  useEffect(() => {
    // Set by the cleanup, so that a slow decode of an earlier address cannot replace the picture
    // of a later one.
    let over = false;
    const image = Object.assign(new Image(), { src: address });
    // The histogram gets the image only once its pixels are decoded. A failed decode is passed
    // over, and the picture before it stays.
    image.decode().then(
      () => over || setPicture(image),
      () => undefined,
    );
    return () => {
      over = true;
    };
  }, [address]);
  return <PhotoHistogram picture={picture} width={photo.width} />;
}

function Keywords({ photo }: { readonly photo: PhotoRecord }) {
  const library = useLibrary();
  const [typed, setTyped] = useState("");
  // Splits at commas, trims and lowercases: "Sea, , Sunset" adds "sea" and "sunset". The field is
  // cleared even if nothing usable was typed, but then the library is not touched.
  const add = () => {
    const words = typed.split(",").map((word) => word.trim().toLowerCase());
    const given = words.filter(Boolean);
    setTyped("");
    if (!given.length) return;
    // A function of the photo's own keywords and not a finished list, as the targets may have
    // different ones. The set keeps the existing order and drops words already there.
    void library.change(library.targets(), ({ keywords }) => ({
      keywords: [...new Set([...keywords, ...given])],
    }));
  };
  // Takes the word from all targets, though the list shows only the active photo's keywords; where
  // it is missing, the filter changes nothing.
  const remove = (gone: string) =>
    void library.change(library.targets(), ({ keywords }) => ({
      keywords: keywords.filter((keyword) => keyword !== gone),
    }));
  return (
    <>
      <h2>Keywords</h2>
      {photo.keywords.length > 0 && (
        <div className="words">
          {photo.keywords.map((keyword) => (
            <span key={keyword}>
              {keyword}
              <button type="button" aria-label={`Remove ${keyword}`} onClick={() => remove(keyword)}>
                <Icon name="close" size={10} />
              </button>
            </span>
          ))}
        </div>
      )}
      <TextField
        label="Keywords"
        placeholder="Add keyword, press Enter"
        value={typed}
        onChange={setTyped}
        onKeyDown={({ key }) => key === "Enter" && add()}
      />
    </>
  );
}

/**
 * A box is ticked by the active photo alone, but ticking or clearing it adds or removes all
 * targets.
 */
function Collections({ photo }: { readonly photo: PhotoRecord }) {
  const library = useLibrary();
  const collections = useLibraryState((state) => state.collections);
  // Without collections the heading goes too. The return has to stay below the hooks, which React
  // needs in the same order on each render.
  if (!collections.length) return null;
  return (
    <>
      <h2>Collections</h2>
      {collections.map(({ id, name }) => (
        <CheckBox
          key={id}
          label={name}
          checked={photo.collections.includes(id)}
          onChange={(joins) => library.collect(id, library.targets(), joins)}
        />
      ))}
    </>
  );
}

/**
 * The first act becomes the primary button and has no icon; the others are quiet and show theirs.
 * Icons also serve as React keys, so no two acts may share one.
 */
function Acts({ photo, ...doors }: PhotoDoors & { readonly photo: PhotoRecord }) {
  const library = useLibrary();
  // Called only to render again when the targets change: photoActs gets the library itself, and
  // its labels and titles would otherwise stay as they were.
  useLibraryState((state) => library.targets(state));
  // Set when an act marked slow starts. It disables only the buttons of such acts, so the quick
  // ones can still be used meanwhile.
  const [busy, setBusy] = useState(false);
  return (
    <footer>
      {photoActs(library, photo, doors).map((act, place) => (
        <Button
          key={act.icon}
          kind={place ? "quiet" : "primary"}
          icon={place ? act.icon : undefined}
          disabled={busy && act.slow}
          title={act.title}
          onClick={() => {
            if (act.slow) setBusy(true);
            void runAct(act).then(() => setBusy(false));
          }}
        >
          {act.key ? `${act.label} (${act.key})` : act.label}
        </Button>
      ))}
    </footer>
  );
}
