/*
 * Whatever the subjects' index exports, one subject or several, joins one flat list.
 */
import * as folders from '#demo-server/subjects/index';
import type { Subject } from '#demo-server/world';

export const subjects: readonly Subject[] = Object.values(folders).flat();
