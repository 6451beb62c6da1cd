using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>Stores the owner's tier rewards in the world.</summary>
[Kind(WorldObjectType.GamePassProgressionDataObject)]
public sealed class QBGamePassProgressionDataObject(WorldObjectTable data, WorldObjectMap worldObjects)
: QBWorldObjectClient(data, worldObjects)
{
    /// <summary>Returns a copy. Setting it changes it for everybody.</summary>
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

    /// <summary>The limits for the owner's settings. Null if the server hasn't sent any.</summary>
    public GamePassProgressionDataObjectSharedValidator? GamePassProgressionDataObjectSharedValidator =>
        RunTimeData.GetValueOrDefault(GamePassProgressionDataObjectShared.ValidationKey) is string text
            ? JsonText.Read<GamePassProgressionDataObjectSharedValidator>(text) : null;

    /// <summary>Whether the game has crystals.</summary>
    public bool EnableProgression => GetSetting<bool>(GamePassProgressionDataObjectShared.EnabledKey);

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        Log.Info($"{this}");
        GamePassProgressionController.OnSettingsChanged();
    }
}
