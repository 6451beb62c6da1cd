namespace Pavuro.Client.Session;

/// <summary>
/// Uploads images and other large data to the game server in chunks. Each chunk is sent after the response to the previous one. Only one
/// upload runs at a time, and others wait for it. The server assembles the chunks by the upload's id.
/// </summary>
public static class DataUploadManager
{
    /// <summary>
    /// In bytes. Each chunk takes a round trip, and servers with extensions accept large ones. Even larger ones would take so long on many
    /// home connections that their packets are sent again, and everything else that the builder does arrives seconds later.
    /// </summary>
    const int ChunkSize = 5000, LargeChunkSize = 20_000;

    /// <summary>Seconds without a response after which an upload no longer blocks others.</summary>
    const int ResponseTimeout = 30;

    /// <summary>Measures how long the server hasn't responded.</summary>
    public static TimeProvider Clock
    {
        get => Present.Clock;
        set => Present.Clock = value;
    }

    /// <summary>While true, the next chunk is waiting for a response. On slow connections, an image can take a minute.</summary>
    internal static bool IsUploading =>
        Present.Upload is not null && Clock.GetElapsedTime(Present.LastSign).TotalSeconds <= ResponseTimeout;

    static PerSession Present => SessionState.Get<PerSession>();

    /// <param name="doneCallback">Called when everything has arrived.</param>
    /// <param name="failedCallback">Called if the upload fails.</param>
    public static void UploadData(byte[] bytes, Action? doneCallback, Action? failedCallback = null)
    {
        Present.Waiting.Enqueue(new(new(bytes), doneCallback, failedCallback));
        if (Present.Upload is not null && !IsUploading)
            Fail("no response from the server");
        else
            StartNext();
    }

    /// <summary>Handles the server's response to a chunk.</summary>
    public static void OnUploadBytes(int returnCode)
    {
        if (Present.Upload is not { } upload)
            return;
        if (returnCode != 0)
            Fail($"the server rejected it with code {returnCode}");
        else if (upload.Bytes.Remaining > 0)
            SendChunk(upload.Bytes);
        else
            End(upload.Done);
    }

    static void StartNext()
    {
        if (Present.Upload is not null || !Present.Waiting.TryDequeue(out var next))
            return;
        Present.Upload = next;
        SendChunk(next.Bytes);
    }

    static void SendChunk(BytePacker bytes)
    {
        Present.LastSign = Clock.GetTimestamp();
        var game = QBGameControllerBase.GameOrNull;
        byte[] chunk = bytes.ReadBytes(Math.Min(game?.Peer.UsesExtensions == true ? LargeChunkSize : ChunkSize, bytes.Remaining));
        game?.OperationRequestSender.UploadData(Present.Id, chunk);
    }

    static void Fail(string reason)
    {
        Log.Error($"The upload failed: {reason}");
        End(Present.Upload!.Failed);
    }

    /// <param name="callback">Tells the server what the upload is for, before the next one replaces it there.</param>
    static void End(Action? callback)
    {
        Present.Upload = null;
        // Even after a failure, so that the server doesn't add the next chunks to an incomplete upload.
        Present.Id++;
        callback?.Invoke();
        StartNext();
    }

    sealed record Upload(BytePacker Bytes, Action? Done, Action? Failed);

    sealed class PerSession
    {
        public TimeProvider Clock = TimeProvider.System;
        public readonly Queue<Upload> Waiting = [];
        public Upload? Upload;
        public int Id;
        public long LastSign;
    }
}
