import { answerRequests } from "../../base/worker-pool.ts";
import { runProjectTask } from "./project-tasks.ts";

answerRequests(runProjectTask);
