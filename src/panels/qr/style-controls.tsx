import { type ReactNode, useEffect, useRef, useState } from "react";
import { counted } from "../../base/counted.ts";
import { errorText } from "../../base/error-text.ts";
import { ballStyles, dotStyles, frameStyles, type QrLogo, type QrSpec } from "../../design/qr/spec.ts";
import {
  Button,
  CheckBox,
  ColourField,
  FileInput,
  notify,
  SegmentedControl,
  Slider,
} from "../../kit/index.ts";
import { pictures } from "../../store/pictures.ts";
import { Tile } from "../large-tool/large-tool.tsx";
import { ballMark, dotsMark, frameMark, StyleSample } from "./code-drawing.tsx";
import { loadQrLogo } from "./load-logo.ts";

interface StyleProps {
  readonly spec: QrSpec;
  readonly set: (patch: Partial<QrSpec>) => void;
}

type Preset = Pick<
  QrSpec,
  "dots" | "eyeFrame" | "eyeBall" | "colour" | "eyeColour" | "background" | "gradient"
>;

const preset = (
  [dots, eyeFrame, eyeBall]: readonly [QrSpec["dots"], QrSpec["eyeFrame"], QrSpec["eyeBall"]],
  [colour, eyeColour, background]: readonly [string, string, string],
  gradient: QrSpec["gradient"] = null,
): Preset => ({ dots, eyeFrame, eyeBall, colour, eyeColour, background, gradient });

const diagonal = (from: string, to: string): NonNullable<QrSpec["gradient"]> => ({
  type: "linear",
  angle: 135,
  stops: [
    { offset: 0, color: from },
    { offset: 1, color: to },
  ],
});

const presets: Readonly<Record<string, Preset>> = {
  Classic: preset(["square", "square", "square"], ["#111111", "#111111", "#ffffff"]),
  Bookish: preset(["fluid", "rounded", "rounded"], ["#2a1530", "#c94a70", "#fffaf1"]),
  Polka: preset(["dots", "circle", "circle"], ["#6f2d72", "#6f2d72", "#f6d9e1"]),
  Sunset: preset(
    ["rounded", "leaf", "leaf"],
    ["#c56b3c", "#5b2e1f", "#fff6e6"],
    diagonal("#c94a70", "#c56b3c"),
  ),
  Moss: preset(["diamond", "rounded", "diamond"], ["#25706a", "#1b2f33", "#eef3e6"]),
  "Ink bars": preset(["bars", "square", "rounded"], ["#1b2f33", "#1b2f33", "#f4ede2"]),
};

export function Presets({ set }: Pick<StyleProps, "set">) {
  return (
    <div className="vm3-tiles presets">
      {Object.entries(presets).map(([name, style]) => (
        <Tile key={name} label={name} onClick={() => set(style)}>
          <StyleSample style={style} />
        </Tile>
      ))}
    </div>
  );
}

const capital = (word: string): string => word[0].toUpperCase() + word.slice(1);

interface ShapesProps<Style extends string> {
  readonly label: string;
  readonly styles: readonly Style[];
  readonly value: Style;
  readonly mark: (style: Style) => string;
  readonly around?: string;
  readonly onChange: (style: Style) => void;
}

/** Each shape as it looks in a code */
function Shapes<Style extends string>({ label, styles, value, mark, around, onChange }: ShapesProps<Style>) {
  return (
    <section>
      <h3>{label}</h3>
      <div className="shapes" role="group" aria-label={label}>
        {styles.map((style) => (
          <Tile key={style} label={capital(style)} active={style === value} onClick={() => onChange(style)}>
            <svg viewBox="0 0 28 28" fill="currentColor" fillRule="evenodd" aria-hidden="true">
              {around && <path d={around} className="around" />}
              <path d={mark(style)} />
            </svg>
          </Tile>
        ))}
      </div>
    </section>
  );
}

export function StyleControls({ spec, set }: StyleProps) {
  const { gradient, margin } = spec;
  const stop = (place: number) => (color: string) =>
    gradient &&
    set({
      gradient: {
        ...gradient,
        stops: gradient.stops.map((old, at) => (at === place ? { ...old, color } : old)),
      },
    });
  return (
    <>
      <Shapes
        label="Dots"
        styles={dotStyles}
        value={spec.dots}
        mark={dotsMark}
        onChange={(dots) => set({ dots })}
      />
      <Shapes
        label="Corner frames"
        styles={frameStyles}
        value={spec.eyeFrame}
        mark={frameMark}
        onChange={(eyeFrame) => set({ eyeFrame })}
      />
      <Shapes
        label="Corner centres"
        styles={ballStyles}
        value={spec.eyeBall}
        mark={ballMark}
        around={frameMark(spec.eyeFrame)}
        onChange={(eyeBall) => set({ eyeBall })}
      />
      <section>
        {!gradient && <ColourField label="Dots" value={spec.colour} onChange={(colour) => set({ colour })} />}
        <ColourField label="Corners" value={spec.eyeColour} onChange={(eyeColour) => set({ eyeColour })} />
        <ColourField
          label="Background"
          allowNone
          value={spec.background}
          onChange={(colour) => set({ background: colour === "none" ? "transparent" : colour })}
        />
        <CheckBox
          label="Gradient dots"
          checked={gradient !== null}
          onChange={(on) => set({ gradient: on ? diagonal(spec.colour, spec.eyeColour) : null })}
        />
        {gradient && (
          <>
            <ColourField label="From" value={gradient.stops[0].color} onChange={stop(0)} />
            <ColourField
              label="To"
              value={gradient.stops.at(-1)!.color}
              onChange={stop(gradient.stops.length - 1)}
            />
            <Slider
              label="Angle"
              min={0}
              max={360}
              value={gradient.angle}
              format={(angle) => `${angle}°`}
              onChange={(angle) => set({ gradient: { ...gradient, angle } })}
            />
            <SegmentedControl
              label="Gradient type"
              value={gradient.type}
              options={[
                { value: "linear", label: "Linear" },
                { value: "radial", label: "Radial" },
              ]}
              onChange={(type) => set({ gradient: { ...gradient, type } })}
            />
          </>
        )}
        <Slider
          label="Quiet border"
          min={0}
          max={6}
          value={margin}
          format={(squares) => counted(squares, "square")}
          onChange={(next) => set({ margin: next })}
        />
      </section>
      <section>
        <h3>Logo in the middle</h3>
        <LogoControls spec={spec} set={set} />
      </section>
    </>
  );
}

const levels = [
  { value: "L", label: "Low", title: "Smallest code" },
  { value: "M", label: "Medium" },
  { value: "Q", label: "High" },
  { value: "H", label: "Highest", title: "Survives scuffs and stickers" },
] as const;

function LogoControls({ spec, set }: StyleProps) {
  const { logo, level, background } = spec;
  const input = useRef<HTMLInputElement>(null);
  const change = (patch: Partial<QrLogo>) => logo && set({ logo: { ...logo, ...patch } });
  const take = async (file: File) => {
    try {
      const src = await loadQrLogo(file);
      const plateColour = background === "transparent" ? "#ffffff" : background;
      set({ logo: { size: 22, plate: true, plateColour, ...logo, src } });
    } catch (error) {
      notify(errorText(error, "That logo couldn't be used."));
    }
  };
  return (
    <>
      <div className="logo">
        {logo && <LogoPicture src={logo.src} />}
        <Button kind="quiet" icon={logo ? undefined : "plus"} onClick={() => input.current!.click()}>
          {logo ? "Change logo" : "Add a logo"}
        </Button>
        {logo && (
          // The stored code has the strongest correction from now on, as before.
          <Button kind="quiet" onClick={() => set({ logo: null, level: "H" })}>
            Remove
          </Button>
        )}
        <FileInput
          ref={input}
          hidden
          aria-label="Logo file"
          accept="image/png,image/jpeg,image/webp,image/svg+xml"
          onFiles={([file]) => void take(file)}
        />
      </div>
      {logo ? (
        <>
          <Slider
            label="Logo size"
            min={8}
            max={30}
            value={logo.size}
            format={(size) => `${size}%`}
            onChange={(size) => change({ size })}
          />
          <CheckBox label="Plate behind it" checked={logo.plate} onChange={(plate) => change({ plate })} />
          {logo.plate && (
            <ColourField
              label="Plate"
              value={logo.plateColour}
              onChange={(plateColour) => change({ plateColour })}
            />
          )}
        </>
      ) : (
        <Named label="Error correction">
          <SegmentedControl
            label="Error correction"
            value={level}
            options={levels}
            onChange={(next) => set({ level: next })}
          />
        </Named>
      )}
    </>
  );
}

const Named = ({ label, children }: { readonly label: string; readonly children: ReactNode }) => (
  <>
    <span className="named">{label}</span>
    {children}
  </>
);

function LogoPicture({ src }: { readonly src: string }) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    let newest = true;
    pictures.url(src).then(
      (url) => newest && setAddress(url),
      () => newest && setAddress(undefined),
    );
    return () => {
      newest = false;
    };
  }, [src]);
  return address && <img src={address} alt="Logo" />;
}
