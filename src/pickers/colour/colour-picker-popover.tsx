/*
 * Opens a picker of its own for colour inputs within a scope, where the browser would show its
 * dialog. A click listener on the document remembers the input, and Picker edits that input's
 * colour as HSV. Results go back through useWriteBack, which sets the value and sends "input" and
 * "change" events, so the owner reacts as it would to the user. Live edits wait for the next
 * frame, and finishing a gesture sends them out at once.
 */
import { useEffect, useRef, useState } from "react";
import { type Hsv, hexToHsv, hsvToHex, keepHue, normalizeHex, readColourText } from "../../base/colour.ts";
import { Button, chipStyle, Floating, IconButton, noColourEvent } from "../../kit/index.ts";
import { toggleFavouriteColour, useFavourites } from "../../store/favourites.ts";
import { ColourSquare, HueStrip } from "./colour-square.tsx";
import { canPickFromScreen, usePickFromScreen } from "./eyedropper.ts";
import { pickerRecent } from "./recent-colours.ts";
import { SwatchRow } from "./swatch-row.tsx";
import "./colour-picker-popover.css";

interface ColourPickerPopoverProps {
  /** Colour inputs inside this selector get the picker in place of the system's dialog. */
  readonly scope: string;
  readonly designColours: readonly string[];
  /** Suggested colours */
  readonly swatches: readonly string[];
}

/** Mounted once for all colour inputs of its scope: a plain input needs to know nothing of it. */
export function ColourPickerPopover({ scope, designColours, swatches }: ColourPickerPopoverProps) {
  const [target, setTarget] = useState<HTMLInputElement | null>(null);
  useEffect(() => {
    const take = (event: MouseEvent) => {
      const input = event.target;
      if (!(input instanceof HTMLInputElement) || input.type !== "color") return;
      if (input.disabled || !input.closest(scope)) return;
      // Keeps the browser from opening its own colour dialog.
      event.preventDefault();
      setTarget(input);
    };
    // Listening in the capture phase means the click is seen here even if a handler on the way up
    // from the input stops it. Removal needs the same `true`.
    document.addEventListener("click", take, true);
    return () => document.removeEventListener("click", take, true);
  }, [scope]);
  if (!target) return null;
  return (
    <Picker
      key={openings.of(target)}
      input={target}
      designColours={designColours}
      swatches={swatches}
      onClose={() => setTarget(null)}
    />
  );
}

/** Tells the pickers of different inputs apart. */
const openings = {
  known: new WeakMap<HTMLInputElement, number>(),
  count: 0,
  // Gives an input the same number each time: the first gets 0, the next 1. Used as React's key,
  // it makes another input mount a fresh Picker with its own starting colour. The weak map doesn't
  // keep removed inputs alive.
  of(input: HTMLInputElement): number {
    if (!openings.known.has(input)) openings.known.set(input, openings.count++);
    return openings.known.get(input)!;
  },
};

interface PickerProps {
  readonly input: HTMLInputElement;
  readonly designColours: readonly string[];
  readonly swatches: readonly string[];
  readonly onClose: () => void;
}

function Picker({ input, designColours, swatches, onClose }: PickerProps) {
  // Read once on mounting; a value that can't be read as hex starts at black.
  const [colour, setColour] = useState(() => hexToHsv(normalizeHex(input.value) ?? "#000000"));
  const [typed, setTyped] = useState<string | null>(null);
  const [recent] = useState(pickerRecent.read);
  // Shaped like a ref for Floating, and held in state so that it stays the same object from render
  // to render.
  const [anchor] = useState({ current: input });
  const favourites = useFavourites();
  const write = useWriteBack(input);
  const busy = useRef(false);
  const hex = hsvToHex(colour);

  // The picker shows the colour at once, while the input gets it with the next frame.
  const apply = (next: Hsv) => {
    setColour(next);
    write.soon(hsvToHex(next));
  };
  const take = (text: string) => {
    const value = normalizeHex(text);
    if (!value) return;
    apply(keepHue(hexToHsv(value), colour));
    // Sends the colour just queued without waiting for the frame, followed by "change", since a
    // swatch is a finished choice.
    write.finish();
  };
  const type = (text: string) => {
    const value = readColourText(text);
    // A pasted rgb(...) is replaced by its hex form. Other text stays as typed, cut to the 7
    // characters of "#rrggbb", so the field doesn't rewrite itself under the user's hands.
    const pasted = value && text.includes("(");
    setTyped(pasted ? value : text.trim().slice(0, 7));
    if (!value) return;
    setColour(keepHue(hexToHsv(value), colour));
    write.soon(value);
    // Sends "input" at once but no "change" yet; that follows when the field loses focus.
    write.now();
  };
  const close = () => {
    write.finish();
    pickerRecent.push(hex);
    onClose();
  };
  const pickFromScreen = usePickFromScreen();
  const sample = async () => {
    // A ref is enough, since Floating asks through a function and nothing drawn depends on it.
    busy.current = true;
    const picked = await pickFromScreen();
    if (picked) take(picked);
    // The press that picked arrives here too.
    setTimeout(() => {
      busy.current = false;
    });
  };

  const liked = favourites.colours.includes(hex);
  // Colours are normalized before the Set, so spellings that come out alike count once. Unreadable
  // ones turn into an empty array and vanish, and only then is the list cut to 16.
  const inDesign = [...new Set(designColours.flatMap((text) => normalizeHex(text) ?? []))].slice(0, 16);
  // For the matching colours, goesWith adds 360 before the remainder so that a turn of -30 stays
  // positive: hue 10 gives 190, 40, 340, 130 and 250. For a grey the turns all give the same hex,
  // which the Set reduces to one.
  const rows: readonly (readonly [string, readonly string[]])[] = [
    ["FAVOURITES", favourites.colours],
    ...favourites.kits.map((kit) => [kit.name.toUpperCase(), kit.colours] as const),
    ["IN THIS DESIGN", inDesign],
    ["RECENT", recent],
    ["GOES WITH IT", goesWith(colour)],
    ["BOOKISH", swatches],
  ];

  return (
    <Floating
      anchor={anchor}
      gap={8}
      className="vemble-colour-picker"
      role="dialog"
      aria-label="Colour picker"
      busy={() => busy.current}
      onClose={close}
    >
      <ColourSquare className="vmcp-square" colour={colour} onPick={apply} onDone={write.finish} />
      <HueStrip className="vmcp-hue" colour={colour} onPick={apply} onDone={write.finish} />
      <div className="vmcp-line">
        <label className="vmcp-hex vm3-field">
          <i className="vm3-chip" style={chipStyle(hex)} />
          <span>HEX</span>
          <input
            aria-label="Hex colour"
            spellCheck={false}
            autoComplete="off"
            value={typed ?? hex}
            onFocus={(event) => event.currentTarget.select()}
            onChange={(event) => type(event.currentTarget.value)}
            onKeyDown={(event) => event.key === "Enter" && event.currentTarget.blur()}
            onBlur={() => {
              setTyped(null);
              write.finish();
            }}
          />
        </label>
        {canPickFromScreen() && (
          <IconButton
            className="vmcp-eye"
            icon="eyedropper"
            label="Eyedropper"
            title="Pick a colour from anywhere on screen"
            onClick={sample}
          />
        )}
        {input.dataset["allowNone"] === "1" && (
          <Button
            kind="quiet"
            className={`vmcp-none ${input.dataset["none"] === "1" ? "active" : ""}`}
            onClick={() => {
              input.dispatchEvent(new Event(noColourEvent));
              // Calls onClose and not close, so the colour shown isn't added to the recent ones.
              onClose();
            }}
          >
            No colour
          </Button>
        )}
      </div>
      <div className="vmcp-rows">
        {rows.map(([caption, colours]) => (
          <SwatchRow
            key={caption}
            className="vmcp-row"
            caption={caption}
            colours={colours}
            current={hex}
            verb="Use "
            onPick={take}
          />
        ))}
      </div>
      <footer>
        <Button
          kind="quiet"
          className={`vmcp-save ${liked ? "active" : ""}`}
          aria-pressed={liked}
          onClick={() => toggleFavouriteColour(hex)}
        >
          {liked ? "★ In your favourites" : "☆ Save to favourites"}
        </Button>
        <Button onClick={close}>Done</Button>
      </footer>
    </Floating>
  );
}

/** Across the circle, beside it, and the two thirds */
const goesWith = ({ h, s, v }: Hsv): string[] => [
  ...new Set([180, 30, -30, 120, 240].map((turn) => hsvToHex({ h: (h + turn + 360) % 360, s, v }))),
];

/**
 * Puts colours into the input as if they were typed, at most one a frame. `finish` also says "change", which ends
 * the gesture for the input's owner.
 */
function useWriteBack(input: HTMLInputElement) {
  // Made once in state, so the waiting colour and the open gesture outlast renders.
  const [write] = useState(() => {
    let waiting: string | null = null;
    let frame = 0;
    // True from an "input" event until the "change" that ends its gesture.
    let open = false;
    const now = () => {
      cancelAnimationFrame(frame);
      if (waiting === null || !input.isConnected) return;
      // React puts its own value setter on the inputs it controls, to track what it knows. Setting
      // through that would make the event look like no change, and React would drop it; the
      // prototype's setter goes around it.
      const setter = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!;
      setter.call(input, waiting);
      waiting = null;
      open = true;
      input.dispatchEvent(new Event("input", { bubbles: true }));
    };
    return {
      now,
      soon(colour: string) {
        // A newer colour replaces the one waiting: three moves within a frame send one "input"
        // event, with the last colour.
        waiting = colour;
        cancelAnimationFrame(frame);
        frame = requestAnimationFrame(now);
      },
      finish() {
        // The waiting colour goes first, so "input" comes before "change". A second call with
        // nothing new sends nothing.
        now();
        if (open) input.dispatchEvent(new Event("change", { bubbles: true }));
        open = false;
      },
    };
  });
  // Runs on unmounting, so a gesture is also ended when another input takes the picker's place.
  useEffect(() => write.finish, [write]);
  return write;
}
