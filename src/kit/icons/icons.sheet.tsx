import type { Sample } from "../../../tests/sheet/sample.ts";
import { appIcons } from "./app-icons.ts";
import { Icon } from "./icon.tsx";
import { iconPaths } from "./icon-paths.ts";
import { toolIcons } from "./tool-icons.ts";

/** Every icon in the sizes it is used at: look at it plain, and with `--scale 2`. */
const samples: Sample[] = Object.keys({ ...iconPaths, ...appIcons, ...toolIcons }).map((name) => ({
  name,
  render: () => (
    <div style={{ display: "flex", gap: "var(--space-3)", alignItems: "center", width: "var(--space-24)" }}>
      <Icon name={name} size={16} />
      <Icon name={name} size={14} />
      <Icon name={name} size={24} />
    </div>
  ),
}));

export default samples;
