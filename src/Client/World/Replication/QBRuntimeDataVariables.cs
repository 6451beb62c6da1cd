using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// The runtime variables of one world object. Its class creates them in the constructor, with the names from the kind's runtime data.
/// </summary>
public sealed class QBRuntimeDataVariables(QBWorldObjectClient owner)
{
    readonly List<QBRuntimeDataVariable> variables = [];
    readonly DataDictionary delta = new();

    /// <inheritdoc cref="QBRuntimeDataVariable(QBWorldObjectClient, string, float, bool)"/>
    public QBRuntimeDataVariable New(string id, float sendInterval, bool writeThrough) =>
        Add(new QBRuntimeDataVariable(owner, id, sendInterval, writeThrough));

    /// <inheritdoc cref="New"/>
    public QBRuntimeDataVariableT<T> New<T>(string id, float sendInterval, bool writeThrough) =>
        Add(new QBRuntimeDataVariableT<T>(owner, id, sendInterval, writeThrough));

    /// <inheritdoc cref="New"/>
    public QBRuntimeDataVariableClampedFloat NewClampedFloat(string id, float sendInterval, bool writeThrough, float min, float max) =>
        Add(new QBRuntimeDataVariableClampedFloat(owner, id, sendInterval, writeThrough, min, max));

    /// <summary>Applies changed values from the owner's client.</summary>
    public void Receive(DataDictionary delta)
    {
        foreach (var variable in variables)
            variable.Receive(delta);
    }

    /// <summary>Call this when the object gets another owner. The server already has its values.</summary>
    public void MarkAsSent()
    {
        foreach (var variable in variables)
            variable.MarkAsSent();
    }

    /// <summary>The changed values that can be sent now; null for none. Valid until the next call.</summary>
    /// <param name="immediateSend">Ignores the send intervals.</param>
    public DataDictionary? Send(bool immediateSend)
    {
        delta.Clear();
        foreach (var variable in variables)
            variable.Send(delta, immediateSend);
        return delta.Count > 0 ? delta : null;
    }

    T Add<T>(T variable) where T : QBRuntimeDataVariable
    {
        variable.OnWriteThrough += OnWriteThrough;
        variables.Add(variable);
        return variable;
    }

    void OnWriteThrough()
    {
        if (QBGameControllerBase.GameOrNull?.RuntimeVariableNetworkManager is { } network && network.ContainsRuntimeVariables(owner.Id))
            network.SendRuntimeData(owner, immediateSend: false);
    }
}
