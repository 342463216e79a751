import type { ReactNode } from "react";
import { Icon, type IconName } from "../../../../../kit/index.ts";
import { useEditor, useEditorState } from "../../context.ts";
import "./buttons.css";

interface WideButtonProps {
  readonly icon?: IconName | undefined;
  readonly children: ReactNode;
  /** Lit while what it began goes on */
  readonly isOn?: boolean;
  readonly onClick: () => void;
}

export const WideButton = ({ icon, children, isOn, onClick }: WideButtonProps) => (
  <button type="button" className="bv-wide" aria-pressed={isOn} onClick={onClick}>
    {icon && <Icon name={icon} size={16} />}
    {children}
  </button>
);

interface ToolButtonProps {
  readonly tool: string;
  readonly icon: IconName;
  readonly label: string;
  /** While the tool is at work */
  readonly working?: string;
}

/** Takes a tool for the stage, and puts it down again. */
export function ToolButton({ tool, icon, label, working = label }: ToolButtonProps) {
  const { setTool } = useEditor();
  const isOn = useEditorState((state) => state.tool === tool);
  return (
    // What to do now takes the whole width.
    <WideButton
      icon={isOn && working !== label ? undefined : icon}
      isOn={isOn}
      onClick={() => setTool(isOn ? undefined : tool)}
    >
      {isOn ? working : label}
    </WideButton>
  );
}

/** Letters that fit four times into a line */
const longest = 11;

interface LooksProps {
  readonly looks: readonly { readonly name: string }[];
  readonly onPick: (index: number) => void;
}

/** Ready-made looks, by name */
export const Looks = ({ looks, onPick }: LooksProps) => (
  <div className={`bv-looks ${looks.some(({ name }) => name.length > longest) ? "long" : ""}`} data-arrows>
    {looks.map(({ name }, index) => (
      <button type="button" key={name} onClick={() => onPick(index)}>
        {name}
      </button>
    ))}
  </div>
);

interface ChipsProps {
  readonly label: string;
  readonly options: readonly { readonly value: string; readonly label: string }[];
  readonly chosen: readonly string[];
  readonly onChange: (chosen: string[]) => void;
}

/** Any number of a few; they are kept in alphabetical order. */
export const Chips = ({ label, options, chosen, onChange }: ChipsProps) => (
  <div className="bv-chips" role="group" aria-label={label}>
    {options.map(({ value, label: word }) => {
      const isOn = chosen.includes(value);
      const next = () => (isOn ? chosen.filter((other) => other !== value) : [...chosen, value].sort());
      return (
        <button type="button" key={value} aria-pressed={isOn} onClick={() => onChange(next())}>
          {word}
        </button>
      );
    })}
  </div>
);
