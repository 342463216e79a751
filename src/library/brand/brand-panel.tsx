/*
 * Draws the panel in which a brand kit is chosen, edited and applied to the design. The kit comes
 * from the brandKits store and is passed down whole; each section builds a changed copy and gives
 * it to keepKit, which updates the store and so redraws the panel. Nothing is edited in place and
 * no section has a draft of the kit. The other direction, from kit to artwork, goes through
 * applyColour, placeLogo, takeStyle and dress, which work on the editor.
 */
import { useEffect } from "react";
import { counted } from "../../base/counted.ts";
import { applyColour } from "../../canvas/editor/colours.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { BrandKit } from "../../design/records/index.ts";
import {
  Button,
  confirmAction,
  FileInput,
  Icon,
  IconButton,
  Select,
  TextField,
  useSlice,
} from "../../kit/index.ts";
import { FontPicker } from "../../pickers/font-picker/font-picker.tsx";
import { LibraryPanel } from "../library-panel.tsx";
import { UploadPicture } from "../uploads/upload-picture.tsx";
import {
  addKit,
  addLogo,
  brandKits,
  chosenKit,
  deleteKit,
  keepKit,
  mostColours,
  readKits,
  withDesignColours,
} from "./brand-kits.ts";
import { dress, placeLogo, takeStyle } from "./dress.ts";
import "./brand-panel.css";

interface PartProps {
  readonly kit: BrandKit;
}

/** The colours, fonts, marks and text styles of each pen name, to dress any design in. */
export function BrandPanel() {
  const state = useSlice(brandKits, (all) => all);
  // Reads the stored kits once, on opening. The void keeps the promise from being returned, as
  // React takes an effect's return value for its cleanup.
  useEffect(() => void readKits(), []);
  // Undefined when there is no kit or the chosen id is not among them: then the select is
  // disabled, the invitation takes the place of the sections, and there is nothing to apply. The
  // key on Kit builds the sections anew for another kit, so half-typed text doesn't move from one
  // kit to the next.
  const kit = chosenKit(state);
  return (
    <LibraryPanel
      title="Brand kits"
      icon="palette"
      head={
        <div className="vm3-kit-choice">
          <Select
            label="Brand kit"
            value={kit?.id ?? ""}
            disabled={!kit}
            options={
              kit
                ? state.kits.map(({ id, name }) => ({ value: id, label: name }))
                : [{ value: "", label: "No brand kits yet" }]
            }
            onChange={(chosen) => brandKits.patch({ chosen })}
          />
          <Button kind="quiet" icon="plus" onClick={() => void addKit()}>
            New kit
          </Button>
        </div>
      }
      foot={kit && <Apply kit={kit} />}
    >
      {kit ? <Kit key={kit.id} kit={kit} /> : <NoKit />}
    </LibraryPanel>
  );
}

const NoKit = () => (
  <div className="vm3-no-kit">
    <Icon name="palette" size={26} />
    <b>Make a brand kit</b>
    Save a pen name's colours, fonts and logo, then re-dress any design in one click.
  </div>
);

/**
 * The name is trimmed and held to 40 characters before it is kept. One of blanks alone is ignored,
 * so a kit can't lose its name here.
 */
const Kit = ({ kit }: PartProps) => (
  <>
    <Colours kit={kit} />
    <Fonts kit={kit} />
    <Logos kit={kit} />
    <Styles kit={kit} />
    <div className="vm3-kit-choice">
      <TextField
        label="Name"
        value={kit.name}
        maxLength={40}
        whenLeft
        onChange={(name) => name.trim() && void keepKit({ ...kit, name: name.trim().slice(0, 40) })}
      />
      <Button
        kind="quiet"
        className="vm3-delete-kit"
        onClick={async () => {
          // The kit is deleted only after the question has been answered with yes; readKits,
          // called by deleteKit, then picks the kit to show next.
          if (
            await confirmAction({ title: `Delete the ${kit.name} kit?`, action: "Delete kit", danger: true })
          )
            await deleteKit(kit);
        }}
      >
        Delete kit
      </Button>
    </div>
  </>
);

function Colours({ kit }: PartProps) {
  const editor = useEditor();
  const { colours } = kit;
  // Colours have no ids, so an entry is known by its place alone. Each edit passes a new full
  // list, made with copying methods, because the present one belongs to the store.
  const change = (next: readonly string[]) => void keepKit({ ...kit, colours: next });
  const takeFromDesign = () => {
    const next = withDesignColours(kit, editor.state.get().doc);
    // The kit's own colours stay in front, so the growth in length is what the design brought:
    // from 4 to 7 colours is reported as 3. Without growth nothing is saved.
    const added = next.colours.length - colours.length;
    if (added > 0) void keepKit(next);
    editor.notify(
      added > 0
        ? `Saved ${counted(added, "colour")} from this design to ${kit.name}`
        : "This design's colours are already in the kit",
    );
  };
  // Rows are keyed by place, not by colour: two entries may hold the same colour, as each press of
  // the add button brings the same one, and a retyped colour must keep its row and field.
  return (
    <section>
      <h3>
        Colours <small>click to colour your selection</small>
      </h3>
      <div className="vm3-paints">
        {colours.map((colour, index) => (
          <div key={index} className="vm3-paint">
            <button
              type="button"
              title={`Use ${colour}`}
              aria-label={`Use ${colour}`}
              style={{ background: colour }}
              onClick={() => applyColour(editor, "fill", colour)}
            />
            <TextField
              label={`Hex of colour ${index + 1}`}
              hideLabel
              whenLeft
              value={colour.toUpperCase()}
              onChange={(text) => {
                // Accepts the code with or without "#", in either case and with blanks around it:
                // " AABBCC " becomes "#aabbcc". The field shows capitals, while the kit gets lower
                // case.
                const next = `#${text.trim().replace(/^#/, "").toLowerCase()}`;
                // Anything but six hex digits is dropped without a message, and the kit keeps the
                // former colour. A short code such as "abc" isn't expanded.
                if (/^#[0-9a-f]{6}$/.test(next)) change(colours.with(index, next));
              }}
            />
            <IconButton
              small
              className="vm3-remove"
              icon="close"
              label="Remove colour"
              onClick={() => change(colours.toSpliced(index, 1))}
            />
          </div>
        ))}
        {colours.length < mostColours && (
          <button type="button" className="vm3-more-paint" onClick={() => change([...colours, "#c94a70"])}>
            <Icon name="plus" size={16} />
            Colour
          </button>
        )}
      </div>
      <Button
        kind="quiet"
        icon="palette"
        title="Adds the colours used in this design (up to 16 in a kit)"
        onClick={takeFromDesign}
      >
        Save this design's colours
      </Button>
      <p>Kit colours and fonts show up in every colour picker and font list while you design.</p>
    </section>
  );
}

/**
 * The first of each pair is the key in the kit's fonts, the second the label on show. Being
 * constant, the keys stay exact types, so a role that kit.fonts doesn't have is caught by the type
 * check.
 */
const roles = [
  ["heading", "Heading"],
  ["body", "Body"],
  ["accent", "Accent"],
] as const;

/**
 * A role without a font of its own shows the heading font. That is for display only: the role gets
 * an entry once a font is picked for it, and until then it follows the heading.
 */
function Fonts({ kit }: PartProps) {
  const editor = useEditor();
  return (
    <section>
      <h3>Fonts</h3>
      {roles.map(([role, label]) => (
        <div key={role} className="vm3-kit-font">
          <span>{label}</span>
          <FontPicker
            value={kit.fonts[role] ?? kit.fonts.heading}
            notify={editor.notify}
            onChange={(family) => void keepKit({ ...kit, fonts: { ...kit.fonts, [role]: family } })}
          />
        </div>
      ))}
    </section>
  );
}

/**
 * Unlike colours, logos have ids, so one is removed by id and not by place. A new file goes to
 * addLogo, which checks its size and reads it before the kit changes; a picker closed without a
 * file must not get that far, which is left to FileInput.
 */
function Logos({ kit }: PartProps) {
  const editor = useEditor();
  return (
    <section>
      <h3>Logos & marks</h3>
      <div className="vm3-pieces vm3-logos">
        {kit.logos.map((logo) => (
          <div key={logo.id} className="vm3-piece">
            <button
              type="button"
              title={`Add ${logo.name}`}
              aria-label={`Add ${logo.name}`}
              onClick={() => placeLogo(editor, logo)}
            >
              <UploadPicture src={logo.src} />
            </button>
            <IconButton
              small
              className="vm3-remove"
              icon="close"
              label="Remove logo"
              onClick={() => void keepKit({ ...kit, logos: kit.logos.filter(({ id }) => id !== logo.id) })}
            />
          </div>
        ))}
        <label className="vm3-more-paint" title="Add a logo">
          <Icon name="plus" size={16} />
          <FileInput
            aria-label="Add a logo"
            accept="image/png,image/svg+xml,image/webp,image/jpeg"
            onFiles={([file]) => void addLogo(kit, file)}
          />
        </label>
      </div>
    </section>
  );
}

function Styles({ kit }: PartProps) {
  const editor = useEditor();
  const takeFromDesign = () => {
    const styles = editor.state.get().doc.textStyles ?? [];
    // Stops here so that a design without text styles can't empty the kit's list.
    if (!styles.length) {
      editor.notify("Save a text style from the Type panel first.");
      return;
    }
    // Replaces the kit's styles instead of adding to them: a kit with five that takes two from the
    // design ends up with those two.
    void keepKit({ ...kit, styles });
    editor.notify(`Saved ${counted(styles.length, "text style")} to ${kit.name}`);
  };
  return (
    <section>
      {kit.styles.length > 0 && <h3>Text styles</h3>}
      <div className="vm3-kit-styles">
        {kit.styles.map((style) => (
          <button
            type="button"
            key={style.id}
            style={{ fontFamily: style.fontFamily, fontStyle: style.fontStyle, fontWeight: style.fontWeight }}
            onClick={() => takeStyle(editor, style)}
          >
            {style.name}
          </button>
        ))}
      </div>
      <Button kind="quiet" icon="text" onClick={takeFromDesign}>
        Save this design's text styles to the kit
      </Button>
    </section>
  );
}

/**
 * The buttons differ only in what they pass to dress: colours and fonts say what is taken from the
 * kit, and all widens it from one artboard to every one. A flag that is left out counts as not
 * asked for.
 */
function Apply({ kit }: PartProps) {
  const editor = useEditor();
  return (
    <footer className="vm3-dress">
      <h3>Apply</h3>
      <Button onClick={() => dress(editor, kit, { colours: true, fonts: true })}>Dress this artboard</Button>
      <div>
        <Button kind="quiet" onClick={() => dress(editor, kit, { colours: true, fonts: true, all: true })}>
          Every artboard
        </Button>
        <Button kind="quiet" onClick={() => dress(editor, kit, { colours: true })}>
          Colours only
        </Button>
        <Button kind="quiet" onClick={() => dress(editor, kit, { fonts: true })}>
          Fonts only
        </Button>
      </div>
    </footer>
  );
}
