import { useEffect, useState } from "react";
import { errorText } from "../../../base/error-text.ts";
import { idlePauses } from "../../../base/idle.ts";
import {
  brandPageCount,
  buildBrandBook,
  buildBrandPage,
} from "../../../design/generators/brand/brand-book.ts";
import { type BrandBrief, defaultBrandBrief } from "../../../design/generators/brand/brand-brief.ts";
import { type BrandStyle, brandStyles } from "../../../design/generators/brand/brand-styles.ts";
import { takeInPicture } from "../../../formats/picture/import-picture.ts";
import {
  Button,
  chipStyle,
  FileInput,
  IconButton,
  notify,
  Select,
  TextArea,
  TextField,
  Written,
} from "../../../kit/index.ts";
import { fontFamilyNames } from "../../../render/text/fonts/catalogue.ts";
import { withFonts } from "../../../render/text/with-fonts.ts";
import { pictures } from "../../../store/pictures.ts";
import { openDesignTab } from "../../tabs/tabs.ts";
import { useThumbnails } from "../thumbnails-when-idle.ts";
import { GeneratorFoot } from "./generator-foot.tsx";
import "./generators.css";

/** Stand-ins for any font of their kind are none to choose. */
const kinds = new Set(["Sans", "Serif", "Mono", "Display", "Script", "Hand"]);
const fonts = fontFamilyNames.filter((family) => !kinds.has(family));

const covers = brandStyles.map((style) => ({
  id: style.id,
  make: () => withFonts(() => buildBrandPage(style, defaultBrandBrief(style), 0)),
}));

const [fewest, most] = [2, 6];
const newColour = "#888888";
const words = ["Warm", "Curious", "Clear"];

/** Makes a book of ten pages about a brand. `leave` closes the dialog and then runs what it is given. */
export function BrandForm({ leave }: { readonly leave: (action: () => void) => void }) {
  const [style, pickStyle] = useState(brandStyles[0]);
  const [brief, setBrief] = useState<BrandBrief>({ ...defaultBrandBrief(style), name: "", tagline: "" });
  const [hasOwnColours, setHasOwnColours] = useState(false);
  const [isBuilding, setBuilding] = useState(false);
  const thumbnails = useThumbnails(covers);
  usePagesAhead(thumbnails.size === covers.length, style, brief);
  const change = (part: Partial<BrandBrief>) => setBrief((old) => ({ ...old, ...part }));
  const colours = hasOwnColours ? brief.colours : style.palette;
  const setColours = (next: readonly string[]) => {
    change({ colours: next });
    setHasOwnColours(true);
  };

  const create = async () => {
    setBuilding(true);
    try {
      const doc = await withFonts(() => buildBrandBook(style, { ...brief, colours }));
      const title = `${brief.name.trim() || "Brand"} — brand guidelines`;
      leave(() => void openDesignTab({ doc, title, persona: "layout" }));
    } catch (error) {
      notify(errorText(error, "The brand book couldn't be made."), "error");
    } finally {
      setBuilding(false);
    }
  };

  return (
    <form
      className="vd-generator"
      onSubmit={(event) => {
        event.preventDefault();
        if (!isBuilding) void create();
      }}
    >
      <p>
        Pick a style, tell Vemble about the brand, and get a ten-page brand book — logo, clear space, misuse,
        colour, type, imagery, voice and applications. Every page stays fully editable.
      </p>
      <div className="vd-brand">
        <div className="styles">
          {brandStyles.map((one) => (
            <StyleTile
              key={one.id}
              style={one}
              picture={thumbnails.get(one.id)}
              isPicked={one === style}
              onPick={() => pickStyle(one)}
            />
          ))}
        </div>
        <div className="brief">
          <Line
            label="Brand name"
            placeholder="Marshwater Books"
            value={brief.name}
            onChange={(name) => change({ name })}
          />
          <Line
            label="Tagline"
            placeholder="Stories worth staying up for"
            value={brief.tagline}
            onChange={(tagline) => change({ tagline })}
          />
          <div className="full">
            <Written label="What you do and why">
              <TextArea
                label="What you do and why"
                rows={3}
                placeholder="A few honest sentences about what you make, who it's for and why it matters."
                value={brief.mission}
                onChange={(mission) => change({ mission })}
              />
            </Written>
          </div>
          <Written label="Voice in three words">
            <div className="three">
              {words.map((word, place) => (
                <TextField
                  key={word}
                  label={`Word ${place + 1}`}
                  placeholder={word}
                  value={brief.voice[place] ?? ""}
                  onChange={(text) =>
                    change({
                      voice: words.map((_, other) => (other === place ? text : (brief.voice[other] ?? ""))),
                    })
                  }
                />
              ))}
            </div>
          </Written>
          <Line
            label="Website or email"
            placeholder="hello@yourbrand.example"
            value={brief.website ?? ""}
            onChange={(website) => change({ website })}
          />
          <div className="full">
            <Written label="Colours">
              <div className="colours">
                {colours.map((colour, place) => (
                  <span className="vm3-chip" key={place} style={chipStyle(colour)} title={colour}>
                    <input
                      type="color"
                      aria-label={`Colour ${place + 1}`}
                      value={colour}
                      onChange={({ currentTarget }) => setColours(colours.with(place, currentTarget.value))}
                    />
                  </span>
                ))}
                {colours.length < most && (
                  <IconButton
                    small
                    icon="plus"
                    label="Add a colour"
                    onClick={() => setColours([...colours, newColour])}
                  />
                )}
                {colours.length > fewest && (
                  <IconButton
                    small
                    icon="minus"
                    label="Remove the last colour"
                    onClick={() => setColours(colours.slice(0, -1))}
                  />
                )}
                {hasOwnColours && (
                  <Button kind="quiet" onClick={() => setHasOwnColours(false)}>
                    Use the style's colours
                  </Button>
                )}
              </div>
            </Written>
          </div>
          <FontChoice
            label="Heading font"
            own={brief.headingFont}
            usual={style.heading}
            onChange={(headingFont) => change({ headingFont })}
          />
          <FontChoice
            label="Body font"
            own={brief.bodyFont}
            usual={style.body}
            onChange={(bodyFont) => change({ bodyFont })}
          />
          <div className="full">
            <Written label="Logo">
              <LogoChoice logo={brief.logo} onChange={(logo) => change({ logo })} />
            </Written>
          </div>
        </div>
      </div>
      <GeneratorFoot
        summary={`${style.name} · 10 pages · 1920 × 1080`}
        action={isBuilding ? "Building…" : "Create brand book"}
        busy={isBuilding}
      />
    </form>
  );
}

/** Sets the pages while the form is filled in: fonts and measures are there when the book is wanted. */
function usePagesAhead(isFree: boolean, style: BrandStyle, { headingFont, bodyFont }: BrandBrief): void {
  useEffect(() => {
    if (!isFree) return;
    let isWanted = true;
    const brief = { ...defaultBrandBrief(style), headingFont, bodyFont };
    const pause = idlePauses();
    const setAll = async () => {
      for (let place = 0; place < brandPageCount; place++) {
        await pause();
        if (!isWanted) return;
        await withFonts(() => buildBrandPage(style, brief, place));
      }
    };
    setAll().catch(() => undefined);
    return () => {
      isWanted = false;
    };
  }, [isFree, style, headingFont, bodyFont]);
}

interface StyleTileProps {
  readonly style: BrandStyle;
  readonly picture: string | undefined;
  readonly isPicked: boolean;
  readonly onPick: () => void;
}

const StyleTile = ({ style, picture, isPicked, onPick }: StyleTileProps) => (
  <button type="button" aria-pressed={isPicked} onClick={onPick}>
    <span style={{ background: style.paper }}>
      {picture ? <img src={picture} alt="" /> : <i style={{ background: style.palette[0] }} />}
    </span>
    <b>{style.name}</b>
    <small>{style.note}</small>
  </button>
);

interface LineProps {
  readonly label: string;
  readonly placeholder?: string;
  readonly value: string;
  readonly onChange: (text: string) => void;
}

export const Line = ({ label, ...field }: LineProps) => (
  <Written label={label}>
    <TextField label={label} hideLabel {...field} />
  </Written>
);

interface FontChoiceProps {
  readonly label: string;
  readonly own: string | undefined;
  readonly usual: string;
  readonly onChange: (family: string | undefined) => void;
}

const FontChoice = ({ label, own, usual, onChange }: FontChoiceProps) => (
  <Written label={label}>
    <Select
      label={label}
      value={own ?? ""}
      options={[
        // Another style brings its own.
        { value: "", label: usual },
        ...fonts.filter((family) => family !== usual).map((family) => ({ value: family, label: family })),
      ]}
      onChange={(family) => onChange(family || undefined)}
    />
  </Written>
);

interface LogoChoiceProps {
  readonly logo: BrandBrief["logo"];
  readonly onChange: (logo: BrandBrief["logo"]) => void;
}

function LogoChoice({ logo, onChange }: LogoChoiceProps) {
  const [address, setAddress] = useState<string | null>(null);
  useEffect(() => {
    if (!logo) return;
    void pictures.url(logo.src).then(setAddress, () => undefined);
    return pictures.addHolder(() => [logo]);
  }, [logo]);
  const take = async (file: File) => {
    try {
      const { source } = await takeInPicture(file.name, file);
      onChange({ src: source, isDrawing: file.type === "image/svg+xml" });
    } catch (error) {
      notify(errorText(error, `${file.name} couldn't be read.`), "error");
    }
  };
  return (
    <div className="logo">
      {logo ? (
        <>
          {address && <img src={address} alt="Your logo" />}
          <Button kind="quiet" onClick={() => onChange(null)}>
            Remove
          </Button>
        </>
      ) : (
        <span>No logo? Vemble sets a wordmark from the brand name.</span>
      )}
      <label className="vm3-button plain">
        Choose a logo…
        <FileInput
          accept="image/png,image/svg+xml,image/webp,image/jpeg"
          onFiles={([file]) => void take(file)}
        />
      </label>
    </div>
  );
}
