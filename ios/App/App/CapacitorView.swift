import Capacitor
import SwiftUI
import UniformTypeIdentifiers
import WebKit

public struct CapacitorView: UIViewControllerRepresentable {
    public func makeUIViewController(context: Context) -> CAPBridgeViewController {
        LearningViewController()
    }

    public func updateUIViewController(_ vc: CAPBridgeViewController, context: Context) {}
}

class LearningViewController: CAPBridgeViewController {
    override func webViewConfiguration(for instanceConfiguration: InstanceConfiguration) -> WKWebViewConfiguration {
        let configuration = super.webViewConfiguration(for: instanceConfiguration)
        configuration.setURLSchemeHandler(PackageHost(), forURLScheme: "packages")
        return configuration
    }
}

/// Serves downloaded course packages at an origin of their own, so that they can't reach the app's pages and storage.
final class PackageHost: NSObject, WKURLSchemeHandler {
    private let root = FileManager.default
        .urls(for: .libraryDirectory, in: .userDomainMask)[0]
        .appendingPathComponent("downloadedpackeged", isDirectory: true)
        .resolvingSymlinksInPath()
    private let queue = DispatchQueue(label: "packages")
    /// Requests that the web view has given up; it must not hear of them again.
    private var stopped = Set<ObjectIdentifier>()

    func webView(_ webView: WKWebView, start task: WKURLSchemeTask) {
        let id = ObjectIdentifier(task)
        stopped.remove(id)
        guard let url = task.request.url else { return }
        let range = task.request.value(forHTTPHeaderField: "Range")
        queue.async {
            let (response, data) = self.answer(url, range: range)
            DispatchQueue.main.async {
                guard self.stopped.remove(id) == nil else { return }
                task.didReceive(response)
                task.didReceive(data)
                task.didFinish()
            }
        }
    }

    func webView(_ webView: WKWebView, stop task: WKURLSchemeTask) {
        stopped.insert(ObjectIdentifier(task))
    }

    private func answer(_ url: URL, range: String?) -> (URLResponse, Data) {
        guard let file = file(at: url.path), let all = try? Data(contentsOf: file, options: .mappedIfSafe) else {
            return (respond(url, 404, [:]), Data())
        }
        let type = UTType(filenameExtension: file.pathExtension)?.preferredMIMEType ?? "application/octet-stream"
        var headers = ["Accept-Ranges": "bytes", "Cache-Control": "no-store", "Content-Type": type]
        guard let range, !all.isEmpty, let bounds = bounds(of: range, size: all.count) else {
            headers["Content-Length"] = String(all.count)
            return (respond(url, 200, headers), all)
        }
        guard bounds.from <= bounds.to else {
            headers["Content-Range"] = "bytes */\(all.count)"
            return (respond(url, 416, headers), Data())
        }
        headers["Content-Range"] = "bytes \(bounds.from)-\(bounds.to)/\(all.count)"
        headers["Content-Length"] = String(bounds.to - bounds.from + 1)
        return (respond(url, 206, headers), all.subdata(in: bounds.from..<(bounds.to + 1)))
    }

    /// Only the player and what lies inside the packages' folder.
    private func file(at path: String) -> URL? {
        if path == "/player.html" {
            return Bundle.main.url(forResource: "player", withExtension: "html", subdirectory: "public")
        }
        let file = root.appendingPathComponent(path).standardizedFileURL.resolvingSymlinksInPath()
        return file.path.hasPrefix(root.path + "/") ? file : nil
    }

    private func bounds(of range: String, size: Int) -> (from: Int, to: Int)? {
        guard range.hasPrefix("bytes=") else { return nil }
        let ends = range.dropFirst(6).split(separator: "-", omittingEmptySubsequences: false).map { Int($0) }
        guard ends.count == 2 else { return nil }
        switch (ends[0], ends[1]) {
        case let (from?, to): return (from, min(to ?? size - 1, size - 1))
        case let (nil, last?): return (max(0, size - last), size - 1)
        default: return nil
        }
    }

    private func respond(_ url: URL, _ status: Int, _ headers: [String: String]) -> URLResponse {
        HTTPURLResponse(url: url, statusCode: status, httpVersion: "HTTP/1.1", headerFields: headers) ?? URLResponse()
    }
}
