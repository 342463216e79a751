import type { ReactNode } from "react";
import { CheckBox, chipStyle, Icon, type IconName, Slider } from "../../kit/index.ts";
import { toolTitle } from "../editor/tool-list.ts";
import { brushSizes, type ToolOptionSet } from "../editor/tool-options.ts";
import { useEditor, useEditorState } from "../editor/use-editor.ts";

/** The name of what the bar belongs to, at its left end. */
export function BarTitle({ icon, children }: { readonly icon: IconName; readonly children: ReactNode }) {
  return (
    <b className="vm3-bar-title">
      <Icon name={icon} />
      {children}
    </b>
  );
}

/** The current tool's icon, with its name or a shorter one. */
export function ToolTitle({ children }: { readonly children?: ReactNode }) {
  const { icon, label } = useEditorState((state) => toolTitle(state.tool));
  return <BarTitle icon={icon as IconName}>{children ?? label}</BarTitle>;
}

/** Keeps to the right end and leaves first when there is no room. */
export const BarHint = ({ children }: { readonly children: ReactNode }) => (
  <small className="vm3-bar-hint">{children}</small>
);

export function useOption<Key extends keyof ToolOptionSet>(key: Key) {
  const editor = useEditor();
  const value = useEditorState((state) => state.options[key]);
  return [value, (next: ToolOptionSet[Key]) => editor.setOption(key, next)] as const;
}

type KeysOf<Value> = {
  [Key in keyof ToolOptionSet]-?: Exclude<ToolOptionSet[Key], undefined> extends Value ? Key : never;
}[keyof ToolOptionSet];

/** On unless it was switched off. */
export function OptionBox({ option, label }: { readonly option: KeysOf<boolean>; readonly label: string }) {
  const [value, set] = useOption(option);
  return <CheckBox label={label} checked={value !== false} onChange={set} />;
}

interface OptionSliderProps {
  readonly option: KeysOf<number>;
  readonly label: string;
  readonly min: number;
  readonly max: number;
  /** What it counts as until it is set */
  readonly unset?: number;
  readonly format?: (value: number) => string;
  readonly title?: string;
}

export function OptionSlider({ option, label, unset, ...rest }: OptionSliderProps) {
  const [value, set] = useOption(option);
  return (
    <div className="vm3-bar-slider">
      <Slider label={label} value={value ?? unset ?? rest.min} onChange={set} {...rest} />
    </div>
  );
}

export const BrushSize = () => (
  <OptionSlider option="brushSize" label="Size" {...brushSizes} format={(value) => `${value} px`} />
);

/** The colour that the tool will lay down. */
export function ColourChip({ slot = "fill" }: { readonly slot?: "fill" | "stroke" }) {
  const [colour] = useOption(slot);
  return (
    <i
      className={`vm3-bar-chip ${colour === "none" ? "none" : ""}`}
      style={chipStyle(colour)}
      title="Fills with the fill colour"
    />
  );
}
