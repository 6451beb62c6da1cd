using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>Keeps what the owner gives for tiers in the world itself.</summary>
[Kind(WorldObjectType.GamePassProgressionDataObject)]
public sealed class QBGamePassProgressionDataObject(WorldObjectTable data, WorldObjectMap worldObjects)
: QBWorldObjectClient(data, worldObjects)
{
    /// <summary>A copy. Setting it changes it for everybody.</summary>
    public GamePassProgressionDataObjectShared GamePassProgressionDataObjectShared
    {
        get => JsonText.Read<GamePassProgressionDataObjectShared>(GetSetting<string>(GamePassProgressionDataObjectShared.Key));
        set
        {
            var change = new DataDictionary { [GamePassProgressionDataObjectShared.Key] = JsonText.Of(value) };
            PartialUpdateWOData(change);
            QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(Id, change);
        }
    }

    /// <summary>The owner's limits; null when the server has sent none.</summary>
    public GamePassProgressionDataObjectSharedValidator? GamePassProgressionDataObjectSharedValidator =>
        RunTimeData.GetValueOrDefault(GamePassProgressionDataObjectShared.ValidationKey) is string text
            ? JsonText.Read<GamePassProgressionDataObjectSharedValidator>(text) : null;

    /// <summary>There is something to collect in this game.</summary>
    public bool EnableProgression => GetSetting<bool>(GamePassProgressionDataObjectShared.EnabledKey);

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        Log.Info($"{this}");
        GamePassProgressionController.OnSettingsChanged();
    }
}
