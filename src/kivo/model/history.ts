import { createHistory, type History } from "../../base/history.ts";
import type { KivoProject } from "./records/project.ts";

const steps = 300;

export type KivoHistory = History<KivoProject>;

/** One for each project that is opened */
export const createKivoHistory = (project: KivoProject): KivoHistory =>
  createHistory(project, { limit: steps });
