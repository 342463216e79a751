import type { ProjectDoors } from "../../src/kivo/interface/project/doors.ts";

const nothing = async () => undefined;

/** For an editor of films without the rest of Kivo: nothing comes, and nothing goes. */
export const closedDoors: ProjectDoors = {
  startNew: nothing,
  open: nothing,
  save: async () => true,
  close: nothing,
  report: () => undefined,
};
