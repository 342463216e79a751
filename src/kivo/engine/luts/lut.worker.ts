import { answerRequests } from "../../../base/worker-pool.ts";
import { parseVideoCubeLut, type VideoLut } from "./cube-file.ts";

answerRequests<string, VideoLut>(parseVideoCubeLut, ({ data }) => [data.buffer]);
