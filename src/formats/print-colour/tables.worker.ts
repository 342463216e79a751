import { answerRequests } from "../../base/worker-pool.ts";
import { printConditionById } from "./conditions.ts";
import { buildPrintTables } from "./tables.ts";

answerRequests(
  (id: string) => buildPrintTables(printConditionById(id)),
  ({ cmyk, proof, missed }) => [cmyk.buffer, proof.buffer, missed.buffer],
);
