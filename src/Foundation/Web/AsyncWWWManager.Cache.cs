/*
 * Keeps the first request for each address, so that CachedGetRequest.FoundInCache can attach later
 * callbacks to it, even after it has finished.
 */
using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Foundation;

public static partial class AsyncWWWManager
{
    /// <summary>The session's shared downloads, by address.</summary>
    public sealed class Cache
    {
        readonly Dictionary<string, CachedGetRequest> cachedRequests = [];

        public bool TryGet(string path, [MaybeNullWhen(false)] out CachedGetRequest request) =>
            cachedRequests.TryGetValue(path, out request);

        /// <summary>
        /// Throws if the address is already present, so TryGet must have failed first.
        /// </summary>
        public void Add(string path, CachedGetRequest request) => cachedRequests.Add(path, request);

        public void UnsubscribeCached(Action<WebRequest> callback)
        {
            foreach (var request in cachedRequests.Values)
                Unsubscribe(request, callback);
        }
    }
}
