namespace Pavuro.Client.Session;

public sealed partial class BrowserComm
{
    /// <summary>Calls functions of the page, whose names all start with the same prefix.</summary>
    public static class ToJavaScript
    {
        const string Prefix = "VELIX_";

        public static void ExternalCall(string functionName, params object?[] arguments)
        {
            if (EnableExternalCall)
                JSBridge.ExternalCall(ToNameSpace(functionName), arguments);
        }

        /// <summary>The callback gets true and the page's response, or false and its error.</summary>
        public static void ExternalCall(string functionName, Action<bool, string> callback)
        {
            if (!EnableExternalCall)
                return;
            int id = Present.CallbackCount++;
            Present.Callbacks.Add(id, callback);
            JSBridge.ExternalCall(ToNameSpace(functionName), $$"""{"callbackId":{{id}}}""");
        }

        /// <summary>Updates the player's gold on the surrounding page.</summary>
        public static void RefreshCredentials() => ExternalCall("refreshCredentials");

        public static void GetBrowserVersion()
        {
            if (EnableExternalCall)
                JSBridge.ExternalCall("get_browser_version");
        }

        static string ToNameSpace(string functionName) => Prefix + functionName;
    }
}
