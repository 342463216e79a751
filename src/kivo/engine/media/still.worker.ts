import { answerRequests } from "../../../base/worker-pool.ts";
import { decodeStill } from "./decode-still.ts";

export interface StillTask {
  readonly url: string;
  readonly longest: number;
}

answerRequests(
  ({ url, longest }: StillTask) => decodeStill(url, longest),
  ({ data }) => [data.buffer],
);
