namespace Pavuro.Client.World;

/// <summary>
/// Reads a world package record by record: all at once, or in slices over several frames. The connection is serviced by other threads
/// meanwhile.
/// </summary>
public static class PavuroDataHandler
{
    /// <summary>
    /// The record is only valid during the call, but its values can be stored. Long work is returned in steps; null for none.
    /// </summary>
    public delegate IEnumerable<object?>? RecordHandler(Dictionary<byte, object?> record, PavuroDataType kind);

    /// <summary>Shortens the slices of the current read, to leave most of each frame to other work.</summary>
    public static bool SlowWorldCreation
    {
        set => SessionState.Find<AsyncBookkeeping>()?.Slice.IsShort = value;
    }

    /// <summary>
    /// Reads one package and stops right after it in the stream. Returns the id of the first object, or -1 if there is none.
    /// </summary>
    public static int GetPavuroData(BytePacker stream, RecordHandler callBack, bool readRuntimeData)
    {
        int rootId = -1;
        foreach (int id in ReadRecords(stream, callBack, readRuntimeData))
            if (rootId == -1)
                rootId = id;
        return rootId;
    }

    /// <summary>
    /// Reads one package over several frames. Then <paramref name="doneCallback"/> receives the id of the first object, in its own frame.
    /// If the package is invalid, <paramref name="failedCallback"/> is called instead.
    /// </summary>
    public static void GetPavuroDataAsync(BytePacker stream, RecordHandler callBack, bool readRuntimeData, Action<int> doneCallback,
        Action<Exception> failedCallback)
    {
        if (SessionState.Find<AsyncBookkeeping>() is not null)
        {
            Log.Error("Already doing async download.");
            return;
        }
        SessionState.Set(new AsyncBookkeeping(ReadRecords(stream, callBack, readRuntimeData), doneCallback, failedCallback)).Execute();
    }

    /// <summary>Cancels the current read because its session is over.</summary>
    public static void Reset() => SessionState.Set<AsyncBookkeeping?>(null);

    public static Link ReadLink(IReadOnlyDictionary<byte, object?> record) => new(
        (int)record[(byte)LinkDataParameter.Id]!, (int)record[(byte)LinkDataParameter.OutputWOID]!,
        (int)record[(byte)LinkDataParameter.InputWOID]!,
        isSet: false);

    public static ObjectLink ReadObjectLink(IReadOnlyDictionary<byte, object?> record) => new(
        (int)record[(byte)ObjectLinkDataParameter.Id]!, (int)record[(byte)ObjectLinkDataParameter.ObjectLinkConnectorWOID]!,
        (int)record[(byte)ObjectLinkDataParameter.ObjectWOID]!, isSet: true);

    /// <summary>Each step reads one record and returns the id of its world object, or -1 for other records.</summary>
    static IEnumerable<int> ReadRecords(BytePacker stream, RecordHandler callBack, bool readRuntimeData)
    {
        Dictionary<byte, object?>? record = null;
        for (var kind = PavuroDataType.Prototypes; kind <= PavuroDataType.ObjectLinks; kind++)
        {
            for (int left = BytePackerFunctionsVersion11.ReadRecordCount(stream, kind); left > 0; left--)
            {
                record = PavuroDataHandlerWrapper.GetDataParameters(PavuroDataHandlerWrapper.Version, stream, kind,
                    readRuntimeData, record)!;
                foreach (var _ in callBack(record, kind) ?? [])
                    yield return -1;
                yield return kind == PavuroDataType.WorldObjects ? (int)record[(byte)WorldObjectDataParameters.Id]! : -1;
            }
        }
    }

    sealed class AsyncBookkeeping(IEnumerable<int> records, Action<int> doneCallback, Action<Exception> failedCallback)
    {
        readonly IEnumerator<int> records = records.GetEnumerator();
        int rootId = -1;
        bool isRead;

        public FrameBudget Slice { get; } = new();

        public void Execute()
        {
            // The read was canceled.
            if (SessionState.Find<AsyncBookkeeping>() != this)
                return;
            try
            {
                if (isRead)
                {
                    Reset();
                    doneCallback(rootId);
                    return;
                }
                isRead = ReadSlice();
            }
            catch (Exception exception)
            {
                Reset();
                failedCallback(exception);
                return;
            }
            RoutineHost.Start(WaitForFrames.Frames(1, Execute));
        }

        /// <summary>Returns true when nothing is left to read.</summary>
        bool ReadSlice()
        {
            Slice.Begin();
            while (!Slice.IsOver)
            {
                if (!records.MoveNext())
                    return true;
                if (rootId == -1)
                    rootId = records.Current;
            }
            Slice.End();
            return false;
        }
    }
}
