/*
 * Joins three sets of drawing names into one type, without loading any drawings.
 */
import type { AppIconName } from "./app-icons.ts";
import type { iconPaths } from "./icon-paths.ts";
import type { ToolIconName } from "./tool-icons.ts";

export type IconName = keyof typeof iconPaths | AppIconName | ToolIconName;
