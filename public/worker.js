importScripts('device-files.js', 'ngsw-worker.js'); // this order: ours must hear a request first
