import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'learning.client.phone',
  appName: 'Learning',
  webDir: 'dist/client/browser',
};
export default config;
