import { dialogCommand, type Submenu } from "../command.ts";
import { tracedLayer } from "../image-trace.ts";

export const imageMenu: Submenu = {
  label: "Image",
  items: [
    {
      ...dialogCommand("Image trace…", "trace"),
      enabled: (workspace) => tracedLayer(workspace) !== null,
    },
  ],
};
