package learning.client.phone;

import android.content.res.AssetManager;
import android.net.Uri;
import android.webkit.MimeTypeMap;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebViewClient;
import java.io.ByteArrayInputStream;
import java.io.File;
import java.io.FileInputStream;
import java.io.FileNotFoundException;
import java.io.IOException;
import java.io.InputStream;
import java.util.HashMap;
import java.util.Locale;
import java.util.Map;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/**
 * Serves downloaded course packages at an origin of their own. At the app's origin they could call
 * all its plug-ins, so this host must never be allowed for navigation in the app's settings.
 */
class PackageHost extends BridgeWebViewClient {

    private static final String HOST = "packages.localhost";
    private static final Pattern RANGE = Pattern.compile("bytes=(\\d*)-(\\d*)");

    private final AssetManager assets;
    private final File root;

    PackageHost(Bridge bridge) {
        super(bridge);
        assets = bridge.getContext().getAssets();
        root = new File(bridge.getContext().getFilesDir(), "downloadedpackeged");
    }

    @Override
    public boolean shouldOverrideUrlLoading(WebView view, WebResourceRequest request) {
        // Otherwise packages would open in the system's browser, which can't reach them.
        return !isOurs(request) && super.shouldOverrideUrlLoading(view, request);
    }

    @Override
    public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request) {
        if (!isOurs(request)) return super.shouldInterceptRequest(view, request);
        try {
            return answer(request);
        } catch (IOException error) {
            InputStream nothing = new ByteArrayInputStream(new byte[0]);
            return new WebResourceResponse("text/plain", null, 404, "Not Found", Map.of(), nothing);
        }
    }

    private static boolean isOurs(WebResourceRequest request) {
        Uri url = request.getUrl();
        return "https".equals(url.getScheme()) && HOST.equals(url.getHost());
    }

    private WebResourceResponse answer(WebResourceRequest request) throws IOException {
        String path = request.getUrl().getPath();
        if ("/player.html".equals(path)) {
            InputStream player = assets.open("public/player.html");
            return new WebResourceResponse("text/html", "utf-8", player);
        }
        File folder = root.getCanonicalFile();
        File file = new File(folder, path == null ? "" : path).getCanonicalFile();
        if (!file.toPath().startsWith(folder.toPath()) || !file.isFile()) {
            throw new FileNotFoundException(path);
        }

        Map<String, String> headers = new HashMap<>();
        headers.put("Accept-Ranges", "bytes");
        headers.put("Cache-Control", "no-store");
        long size = file.length();
        String asked = null;
        for (Map.Entry<String, String> header : request.getRequestHeaders().entrySet()) {
            if ("range".equalsIgnoreCase(header.getKey())) asked = header.getValue();
        }
        Matcher range = RANGE.matcher(asked == null ? "" : asked);
        if (!range.matches() || size == 0) {
            return new WebResourceResponse(typeOf(file), null, 200, "OK", headers, new FileInputStream(file));
        }
        String first = range.group(1);
        String last = range.group(2);
        long from = first.isEmpty() ? Math.max(0, size - number(last)) : number(first);
        long to = first.isEmpty() || last.isEmpty() ? size - 1 : Math.min(number(last), size - 1);
        if (from > to) {
            headers.put("Content-Range", "bytes */" + size);
            InputStream nothing = new ByteArrayInputStream(new byte[0]);
            return new WebResourceResponse(typeOf(file), null, 416, "Range Not Satisfiable", headers, nothing);
        }
        headers.put("Content-Range", "bytes " + from + "-" + to + "/" + size);
        // The web view skips to the range's start itself.
        return new WebResourceResponse(typeOf(file), null, 206, "Partial Content", headers, new FileInputStream(file));
    }

    private static long number(String digits) {
        return digits.isEmpty() || digits.length() > 18 ? 0 : Long.parseLong(digits);
    }

    private static String typeOf(File file) {
        String name = file.getName().toLowerCase(Locale.ROOT);
        String ending = name.substring(name.lastIndexOf('.') + 1);
        // Older systems don't know them, and scripts of another type don't run.
        if (ending.equals("js") || ending.equals("mjs")) return "text/javascript";
        if (ending.equals("svg")) return "image/svg+xml";
        String type = MimeTypeMap.getSingleton().getMimeTypeFromExtension(ending);
        return type == null ? "application/octet-stream" : type;
    }
}
