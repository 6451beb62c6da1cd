namespace Pavuro.Client.Session;

/// <summary>
/// Sends pictures and other large things to the game server, a piece at a time: each goes out when the server has answered the one
/// before. One upload at a time; the server puts the pieces together by the upload's number.
/// </summary>
public static class DataUploadManager
{
    const int ChunkSize = 5000;

    /// <summary>Seconds without an answer after which an upload no longer keeps others waiting.</summary>
    const int LongestSilence = 30;

    static int id;
    static BytePacker? bytePacker;
    static Action? doneNotification, failedNotification;
    static long lastSign;

    /// <summary>What the server's silence is measured with.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <param name="doneCallback">Called when all has arrived.</param>
    /// <param name="failedCallback">Called when it hasn't, or can't be sent now.</param>
    public static void UploadData(byte[] bytes, Action? doneCallback, Action? failedCallback = null)
    {
        if (bytePacker is not null && Clock.GetElapsedTime(lastSign).TotalSeconds > LongestSilence)
            Fail("no answer from the server");
        if (bytePacker is not null)
        {
            Log.Error("DataUpload already in progress");
            failedCallback?.Invoke();
            return;
        }
        (doneNotification, failedNotification) = (doneCallback, failedCallback);
        bytePacker = new(bytes);
        SendChunk();
    }

    /// <summary>The server's answer to a piece.</summary>
    public static void OnUploadBytes(int returnCode)
    {
        if (bytePacker is null)
            return;
        if (returnCode != 0)
            Fail($"the server refused it with code {returnCode}");
        else if (bytePacker.Remaining > 0)
            SendChunk();
        else
            HandleDone();
    }

    public static void Reset()
    {
        id = 0;
        (bytePacker, doneNotification, failedNotification) = (null, null, null);
    }

    static void SendChunk()
    {
        lastSign = Clock.GetTimestamp();
        byte[] chunk = bytePacker!.ReadBytes(Math.Min(ChunkSize, bytePacker.Remaining));
        QBGameControllerBase.OperationRequests?.UploadData(id, chunk);
    }

    static void HandleDone()
    {
        var done = doneNotification;
        End();
        done?.Invoke();
    }

    static void Fail(string reason)
    {
        Log.Error($"The upload failed: {reason}");
        var failed = failedNotification;
        End();
        failed?.Invoke();
    }

    // The next one gets its own number also after a failure: its pieces mustn't be joined to half a picture.
    static void End()
    {
        id++;
        (bytePacker, doneNotification, failedNotification) = (null, null, null);
    }
}
