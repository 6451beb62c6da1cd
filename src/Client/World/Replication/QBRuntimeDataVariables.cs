using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>The live values of one world object. Its class makes them when it is built, by the names of the kind's runtime data.</summary>
public sealed class QBRuntimeDataVariables(QBWorldObjectClient owner)
{
    readonly List<QBRuntimeDataVariable> variables = [];
    DataDictionary? scratch;

    /// <inheritdoc cref="QBRuntimeDataVariable(QBWorldObjectClient, string, float, bool)"/>
    public QBRuntimeDataVariable New(string id, float sendInterval, bool writeThrough) =>
        Add(new QBRuntimeDataVariable(owner, id, sendInterval, writeThrough));

    /// <inheritdoc cref="New"/>
    public QBRuntimeDataVariableT<T> New<T>(string id, float sendInterval, bool writeThrough) =>
        Add(new QBRuntimeDataVariableT<T>(owner, id, sendInterval, writeThrough));

    /// <inheritdoc cref="New"/>
    public QBRuntimeDataVariableClampedFloat NewClampedFloat(string id, float sendInterval, bool writeThrough, float min, float max) =>
        Add(new QBRuntimeDataVariableClampedFloat(owner, id, sendInterval, writeThrough, min, max));

    /// <summary>The owner's client tells what has changed.</summary>
    public void Receive(DataDictionary delta)
    {
        foreach (var variable in variables)
            variable.Receive(delta);
    }

    /// <summary>What has changed and may leave now; null for nothing.</summary>
    /// <param name="immediateSend">Waits for nothing.</param>
    public DataDictionary? Send(bool immediateSend)
    {
        scratch ??= new();
        foreach (var variable in variables)
            variable.Send(scratch, immediateSend);
        if (scratch.Count == 0)
            return null;
        var delta = scratch;
        scratch = null;
        return delta;
    }

    T Add<T>(T variable) where T : QBRuntimeDataVariable
    {
        variable.OnWriteThrough += OnWriteThrough;
        variables.Add(variable);
        return variable;
    }

    void OnWriteThrough()
    {
        if (QBGameControllerBase.Game?.RuntimeVariableNetworkManager is { } network && network.ContainsRuntimeVariables(owner.Id))
            network.SendRuntimeData(owner, immediateSend: false);
    }
}
