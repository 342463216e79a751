import type { Command, Submenu } from "../command.ts";

const most = 12;

/** The files that were opened or saved lately, newest first */
export const openRecent: Submenu = {
  label: "Open Recent",
  usersOwn: true,
  items: ({ host }) => {
    const paths = host.recentFiles.slice(0, most);
    if (!paths.length) return [{ label: "No recent designs", enabled: () => false, run: () => undefined }];
    return [
      ...paths.map((path): Command => ({ label: labelOf(path, paths), run: () => host.openFile(path) })),
      "divider",
      { label: "Clear Menu", run: () => host.clearRecent() },
    ];
  },
};

/** The file's name; of two equal ones the folder tells which is which. */
function labelOf(path: string, paths: readonly string[]): string {
  const [name, folder] = namesOf(path);
  const isAlone = paths.every((other) => other === path || namesOf(other)[0] !== name);
  return isAlone ? name! : `${name} — ${folder}`;
}

/** From the file outwards */
const namesOf = (path: string): string[] => path.split(/[\\/]/).reverse();
