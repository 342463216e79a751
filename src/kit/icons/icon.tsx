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
    viewBox: viewBoxFor(size),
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

/**
 * The drawings have their straight lines on whole pixels at 16. From 14 to 20 they keep that scale and stand in the
 * middle, since scaled by a little they would smear each line over two pixels.
 */
function viewBoxFor(size: number): string {
  if (size < 14 || size > 20) return "0 0 24 24";
  const start = size === 15 ? 0 : -1.5 * Math.floor((size - 16) / 2);
  return `${start} ${start} ${size * 1.5} ${size * 1.5}`;
}

function drawnMarks(name: string) {
  const marks: readonly Mark[] = Object.hasOwn(iconPaths, name)
    ? iconPaths[name as keyof typeof iconPaths]
    : (addedIcon(name) ?? iconPaths.sparkle);
  return marks.map(({ element, attributes }, index) => createElement(element, { key: index, ...attributes }));
}
