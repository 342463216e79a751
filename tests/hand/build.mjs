import { ensureBuilt } from "../../scripts/build.mjs";

/** The journeys run what a user would start. */
export default ensureBuilt;
