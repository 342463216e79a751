import type { AppIconName } from "./app-icons.ts";
import type { iconPaths } from "./icon-paths.ts";

export type IconName = keyof typeof iconPaths | AppIconName;
