/*
 * Holds drawings registered at run time, which Icon asks for after its built-in paths; a repeated
 * name replaces the earlier one.
 */
import type { Mark } from "./icon-paths.ts";

const more = new Map<string, readonly Mark[]>();

/** Icons that an app brings along */
export function addIcons(icons: Readonly<Record<string, readonly Mark[]>>): void {
  for (const [name, marks] of Object.entries(icons)) more.set(name, marks);
}

export const addedIcon = (name: string): readonly Mark[] | undefined => more.get(name);
