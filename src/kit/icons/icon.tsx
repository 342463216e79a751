import { createElement } from "react";
import type { IconName } from "./icon-name.ts";
import { iconPaths, type Mark } from "./icon-paths.ts";
import { addedIcon } from "./more-icons.ts";
import "./icon.css";

interface IconProps {
  readonly name: IconName | (string & {});
  /** Whole pixels; 16 is what the drawings are made for */
  readonly size?: number;
  /** Only for an icon that stands alone and means something; beside a label it stays silent. */
  readonly title?: string;
}

/** A line drawing in the colour of the text around it. A name without a drawing shows the sparkle. */
export function Icon({ name, size = 18, title }: IconProps) {
  const frame = {
    className: "vm3-icon",
    width: size,
    height: size,
    viewBox: "0 0 24 24",
    fill: "none",
    stroke: "currentColor",
    strokeWidth: 1.7,
    strokeLinecap: "round",
    strokeLinejoin: "round",
  } as const;
  if (!title)
    return (
      <svg {...frame} aria-hidden="true">
        {drawnMarks(name)}
      </svg>
    );
  return (
    <svg {...frame} role="img">
      <title>{title}</title>
      {drawnMarks(name)}
    </svg>
  );
}

function drawnMarks(name: string) {
  const marks: readonly Mark[] = Object.hasOwn(iconPaths, name)
    ? iconPaths[name as keyof typeof iconPaths]
    : (addedIcon(name) ?? iconPaths.sparkle);
  return marks.map(({ element, attributes }, index) => createElement(element, { key: index, ...attributes }));
}
