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

    /// <summary>What the server's silence is measured with.</summary>
    public static TimeProvider Clock
    {
        get => Present.Clock;
        set => Present.Clock = value;
    }

    /// <summary>Its next piece goes when the one before has been answered.</summary>
    internal static bool IsUploading => Present.Upload is not null;

    static Kept Present => SessionState.Get<Kept>();

    /// <param name="doneCallback">Called when all has arrived.</param>
    /// <param name="failedCallback">Called when it hasn't, or can't be sent now.</param>
    public static void UploadData(byte[] bytes, Action? doneCallback, Action? failedCallback = null)
    {
        if (Present.Upload is not null && Clock.GetElapsedTime(Present.LastSign).TotalSeconds > LongestSilence)
            Fail("no answer from the server");
        if (Present.Upload is not null)
        {
            Log.Error("DataUpload already in progress");
            failedCallback?.Invoke();
            return;
        }
        Present.Upload = new(new(bytes), doneCallback, failedCallback);
        SendChunk(Present.Upload.Bytes);
    }

    /// <summary>The server's answer to a piece.</summary>
    public static void OnUploadBytes(int returnCode)
    {
        if (Present.Upload is not { } upload)
            return;
        if (returnCode != 0)
            Fail($"the server refused it with code {returnCode}");
        else if (upload.Bytes.Remaining > 0)
            SendChunk(upload.Bytes);
        else
            End()?.Done?.Invoke();
    }

    static void SendChunk(BytePacker bytes)
    {
        Present.LastSign = Clock.GetTimestamp();
        byte[] chunk = bytes.ReadBytes(Math.Min(ChunkSize, bytes.Remaining));
        QBGameControllerBase.GameOrNone?.OperationRequestSender.UploadData(Present.Id, chunk);
    }

    static void Fail(string reason)
    {
        Log.Error($"The upload failed: {reason}");
        End()?.Failed?.Invoke();
    }

    // The next one gets its own number also after a failure: its pieces mustn't be joined to half a picture.
    static Upload? End()
    {
        var ended = Present.Upload;
        Present.Upload = null;
        Present.Id++;
        return ended;
    }

    sealed record Upload(BytePacker Bytes, Action? Done, Action? Failed);

    sealed class Kept
    {
        public TimeProvider Clock = TimeProvider.System;
        public Upload? Upload;
        public int Id;
        public long LastSign;
    }
}
