/*
 * Collects the lines raised by Log.Received and turns two errors of a run into reports. HandleLog
 * is the entrance: lines from other threads wait in a queue that Update empties on the main
 * thread, so the error count and the log context change on one thread. Ordinary lines feed the
 * context; errors go to HandleError, which counts them and calls Report for the chat message and
 * the report with its extra data and tags. Initialize has to run first, and Shut undoes it.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

namespace Pavuro.Client.Session;

/// <summary>
/// Reports the first and the 50th error of a run, with the preceding log lines and details of the session. The reports go to the
/// error-report service until the game server is connected, then to the game server.
/// </summary>
public sealed class DebugLogHandler : Component
{
    const int MaxErrorBeforeReport = 50;

    /// <summary>With sampling, one in 101 runs reports errors to the game server.</summary>
    const int SampleErrorFrequency = 100;

    const int MaxConsoleText = 1024;

    /// <summary>Errors whose details vary. Only the common part is reported as their message.</summary>
    static readonly string[] sanitizeLogSubstrings =
        ["Could not allocate memory: System out of memory!", "Failed to update dynamic font", "Screen position out of view frustum"];

    static readonly HashSet<string> ignoreLogStrings =
    [
        "Fullscreen mode can only be enabled in the web player after clicking on the content.",
        // The flying saucer and the bumper, which servers of older versions still have.
        "WOCM trying to create unknown type: 182", "WOCM trying to create unknown type: 183",
    ];

    readonly ConcurrentQueue<(LogType, string, string)> fromOtherThreads = new();
    readonly Queue<string> logContextQueue = new();
    DebugLogHandlerConfig config = new();
    ProxyLogHandler? proxy;
    IErrorReportClient? client;
    string firstError = "", sanitizedString = "";
    int errorCount, mainThread;
    bool isSampling, isHandling;

    /// <summary>Whether errors are reported to the game server.</summary>
    public static bool DidConnectToGameServer
    {
        get => SessionState.Get<PerSession>().DidConnectToGameServer;
        set => SessionState.Get<PerSession>().DidConnectToGameServer = value;
    }

    /// <summary>
    /// Call this on the thread that later runs Update, because its id decides which lines are
    /// queued. Subscribing comes last, so no line meets half-filled fields, and a warning from
    /// Connect isn't handled here. A second call without Shut would subscribe twice and count each
    /// error double.
    /// </summary>
    public void Initialize(DebugLogHandlerConfig logs, ErrorReportConfig reports)
    {
        config = logs;
        mainThread = Environment.CurrentManagedThreadId;
        if (logs.UseProxyLogHandler)
            proxy = new() { FilterLogTypeConsoleWrite = logs.FilterLogTypeConsoleWrite };
        // Next excludes its upper bound, so the + 1 makes it draw 0 to 100, and only 100 switches
        // reporting on. Without the sampling option it is on in each run.
        isSampling = !logs.UseSamplingOnAndroidAndWebGL || Random.Shared.Next(SampleErrorFrequency + 1) == SampleErrorFrequency;
        client = reports.IsEnabled ? Connect(reports.Dsn) : null;
        Log.Received += HandleLog;
    }

    /// <summary>Stops listening. The next run starts counting at 0.</summary>
    public void Shut()
    {
        // May run twice, as OnDestroy calls it too: removing an absent handler does nothing, and
        // the fields set to null keep the client from being disposed again.
        Log.Received -= HandleLog;
        proxy?.Disable();
        client?.Dispose();
        (proxy, client) = (null, null);
        errorCount = 0;
        isSampling = false;
        logContextQueue.Clear();
    }

    protected override void Update()
    {
        // On this thread HandleLog processes the line instead of queuing it again. The context
        // therefore shows the frame in which the line was taken from the queue, not the one in
        // which it was logged.
        while (fromOtherThreads.TryDequeue(out var line))
            HandleLog(line.Item1, line.Item2, line.Item3);
    }

    protected override void OnDestroy() => Shut();

    void HandleLog(LogType type, string message, string stackTrace)
    {
        // The 50th error arrives while the count is 49 and still gets its call stack; from the
        // 51st on the count is 50 and the lookup is skipped.
        bool isError = IsError(type, message);
        // Looking up the callers is slow, and unnecessary after the last report.
        if (isError && stackTrace.Length == 0 && errorCount < MaxErrorBeforeReport)
            stackTrace = DescribeCallers();
        if (Environment.CurrentManagedThreadId != mainThread)
        {
            // The call stack had to be taken before this, since it belongs to the logging thread
            // and can't be recovered in Update.
            fromOtherThreads.Enqueue((type, message, stackTrace));
            return;
        }
        // Ignore lines that are logged while handling a line.
        if (isHandling)
            return;
        // Set after the thread check, so lines that other threads log in the meantime are queued
        // rather than dropped.
        isHandling = true;
        try
        {
            if (isError)
                HandleError(type, message, stackTrace);
            else
                AddToContext(type, message);
        }
        catch (Exception exception)
        {
            // A failing reporter would fail again when its own error is logged.
            Log.Received -= HandleLog;
            Log.Exception(exception, this);
        }
        isHandling = false;
    }

    static IErrorReportClient Connect(string address)
    {
        // The service is used only for an absolute address with a user part, the text before the
        // @. Anything else ends in the local file, and an empty address does so without a warning.
        if (Uri.TryCreate(address, UriKind.Absolute, out var service) && service.UserInfo.Length > 0)
            return new ErrorReportService(address);
        if (address.Length > 0)
            Log.Warning("Invalid address for error reports; storing them on this machine");
        return new ErrorReportFile();
    }

    /// <summary>
    /// The ignore list applies to the type Error alone, because &amp;&amp; binds tighter than ||;
    /// an exception with a listed text still counts. The whole message must match. An ignored error
    /// is added to the context like an ordinary line.
    /// </summary>
    static bool IsError(LogType type, string message) =>
        type is LogType.Assert or LogType.Exception || type == LogType.Error && !ignoreLogStrings.Contains(message);

    /// <summary>
    /// Removing one line for each line above the limit keeps the newest ones; a limit of 0 leaves
    /// the queue empty.
    /// </summary>
    void AddToContext(LogType type, string message)
    {
        logContextQueue.Enqueue($"Frame: {Time.Frame} {type}: {message} ");
        if (logContextQueue.Count > config.MaxLogContextQueueCount)
            logContextQueue.Dequeue();
    }

    void HandleError(LogType type, string message, string stackTrace)
    {
        // Errors 2 to 49 and those after the 50th only raise the count. They don't enter the log
        // context either.
        errorCount++;
        if (errorCount == 1)
        {
            firstError = message;
            Report(type, message, stackTrace);
            StatsWrapper.Count("errorcount", 1);
        }
        else if (errorCount == MaxErrorBeforeReport)
        {
            Report(type, "[Ongoing error] " + message, stackTrace);
            StatsWrapper.Count("errorcountongoing", 1);
        }
    }

    void Report(LogType type, string message, string stackTrace)
    {
        // The chat only shows the first line.
        string shown = $"{message}\n{stackTrace}";
        // A failure to show the message must not prevent the report below. The exception logged
        // here doesn't count as another error, because isHandling is still set.
        try
        {
            QBGameControllerBase.PostGameMsg(QBGameMsgType.Warning, shown[..Math.Min(shown.Length, MaxConsoleText)]);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
        // The client is null if reports are disabled, and then nothing is sent before the
        // connection. Afterwards a report needs both sampling and an existing game.
        if (!DidConnectToGameServer)
        {
            client?.Send(new(message, stackTrace, type, GetExtraData(), GetTags()));
        }
        else if (isSampling)
        {
            // This must precede GetExtraData, which reads the sanitizedString that Sanitize sets.
            message = Sanitize(message);
            QBGameControllerBase.GameOrNull?.OperationRequestSender.SendClientLog(message, stackTrace, type, GetExtraData(), GetTags());
        }
    }

    /// <summary>
    /// Splits a message into its common part, which is returned, and the rest, which goes to the
    /// extra data. For example, "Failed to update dynamic font: Arial" returns "Failed to update
    /// dynamic font" and stores ": Arial". Other messages are returned whole.
    /// </summary>
    string Sanitize(string message)
    {
        if (Array.Find(sanitizeLogSubstrings, message.Contains) is not { } common)
            return message;
        int start = message.IndexOf(common, StringComparison.Ordinal);
        sanitizedString = message.Remove(start, common.Length);
        return common;
    }

    DataDictionary GetExtraData()
    {
        var extra = new DataDictionary { ["Time.frameCount"] = Time.Frame };
        Add("BrowserInfo", () => $"{BrowserComm.BrowserName}. version: {BrowserComm.BrowserVersion}");
        Add("GameMode", () => QBGameControllerBase.GameMode.ToString());
        Add("JoinState", GetJoinState);
        Add("PlayersCount", () => CountPlayers(players => players.Count));
        Add("PendingPlayersCount", () => CountPlayers(players => players.PendingPlayersCount));
        Add("Is tourist session", () => QBGameControllerBase.IsTouristSession.ToString());
        Add("ProfileID", () => QBGameControllerBase.GameSessionData!.profileID.ToString());
        Add("PlanetID", () => QBGameControllerBase.GameSessionData!.planetID.ToString());
        Add("RuntimePlatform", () => RuntimeInformation.RuntimeIdentifier);
        Add("SystemInfo", GetSystemInfo);
        Add("Log Context", () => string.Concat(logContextQueue.Select(line => line + "\n")));
        if (sanitizedString.Length > 0)
            extra["Sanitized Error Data"] = sanitizedString.Trim();
        // HandleError raises the count before reporting, so it is exactly 50 during the second
        // report and 1 during the first, whose own message would be redundant here.
        if (errorCount == MaxErrorBeforeReport)
            extra["First Error"] = firstError;
        return extra;

        // Some of these don't exist yet if the game fails early.
        void Add(string name, Func<string> get)
        {
            try
            {
                extra[name] = get();
            }
            catch (Exception)
            {
                extra[name] = "N/A";
            }
        }
    }

    static DataDictionary GetTags() => new()
    {
        ["Version"] = QBGameControllerBase.PavuroSettings.VersionString,
        ["ReleaseName"] = QBGameControllerBase.PavuroSettings.ReleaseName,
        ["JoinState"] = GetJoinState(),
        ["Source"] = "desktop",
    };

    sealed class PerSession
    {
        public bool DidConnectToGameServer;
    }

    /// <summary>
    /// Checks for a missing game itself, because GetTags calls it outside the try block that Add
    /// provides.
    /// </summary>
    static string GetJoinState() =>
        QBGameControllerBase.GameOrNull is null ? "QBGameController.Game is null" : QBGameControllerBase.JoinState.ToString();

    static string CountPlayers(Func<QBPlayerContainer, int> count) =>
        QBGameControllerBase.LocalPlayerOrNull is null ? "QBGameController.WOCM is null"
            : count(QBGameControllerBase.Game.QBPlayerContainer).ToString();

    /// <summary>
    /// Shifting by 20 bits turns bytes into mebibytes: 8,589,934,592 bytes become 8192.
    /// </summary>
    static string GetSystemInfo()
    {
        var card = Graphics.Card;
        return $"""
            operatingSystem: {RuntimeInformation.OSDescription}
            processorType: {GetProcessorName()}
            processorCount: {Environment.ProcessorCount}
            systemMemorySize: {GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20}
            graphicsMemorySize: {card.Megabytes}
            graphicsDeviceName: {card.Name}
            graphicsDeviceVendor: {card.Vendor}
            graphicsDeviceID: {card.DeviceId}
            graphicsDeviceVendorID: {card.VendorId}
            graphicsDeviceVersion: {card.Version}
            graphicsShaderLevel: {card.ShaderLevel}
            supportsShadows: True
            supportsImageEffects: True
            supportedRenderTargetCount: {card.RenderTargets}

            """;
    }

    /// <summary>The model name if the system provides it, otherwise the processor family.</summary>
    static string GetProcessorName()
    {
        const string List = "/proc/cpuinfo";
        string? line = File.Exists(List) ? File.ReadLines(List)
            .FirstOrDefault(line => line.StartsWith("model name", StringComparison.Ordinal)) : null;
        // Takes what follows the first colon, so "model name : Example 5" gives "Example 5".
        // Without the file or such a line, the environment variable is tried, then the
        // architecture.
        return line?[(line.IndexOf(':') + 1)..].Trim() ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER")
            ?? RuntimeInformation.ProcessArchitecture.ToString();
    }

    /// <summary>The call stack of the error, without the methods that log it.</summary>
    static string DescribeCallers()
    {
        // Skips only the leading frames of the two logging classes; the first frame of another
        // type ends the skipping, and later frames of these classes are kept.
        var frames = new StackTrace(fNeedFileInfo: true).GetFrames()
            .SkipWhile(frame => frame.GetMethod()?.DeclaringType is { } type && (type == typeof(DebugLogHandler) || type == typeof(Log)));
        var text = new StringBuilder();
        foreach (var frame in frames)
            text.Append(frame.ToString());
        return text.ToString();
    }
}
