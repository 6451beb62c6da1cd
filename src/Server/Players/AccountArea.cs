using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>What the account keeps between sessions: hints already shown, the speed of the mouse, friends.</summary>
sealed class AccountArea(Room room) : Area(room)
{
    public override void Register(OperationTable operations)
    {
        operations.Answer(QBOperationCodes.SetFirstTimeEvent, Right.Present, SetFirstTimeEvent);
        operations.On(QBOperationCodes.OverrideFirstTimeEvent, Right.Present, (sender, parameters) =>
        {
            sender.Profile.MetaData.FirstTimeState.OverrideFirstTimeEvent(parameters.Get<FirstTimeEvent>(191), parameters.Get<bool>(208));
            Save(sender);
        });
        operations.On(QBOperationCodes.SetMouseSensitivity, Right.Present, SetMouseSensitivity);
    }

    public override void SendLists(Player joiner)
    {
        joiner.Send(QBEventCodes.GetProfileMetaData, new()
        {
            { 208, true }, { 207, JsonText.Of(joiner.Profile.MetaData) }, { 245, "{}" }, { 196, false },
        });
        joiner.Send(QBEventCodes.RequestFriends, new() { { 51, new OrderedDictionary<int, object>() } });
    }

    ParameterTable? SetFirstTimeEvent(Player sender, ParameterTable parameters)
    {
        var happened = parameters.Get<FirstTimeEvent>(191);
        if (happened >= 0 && Enum.IsDefined(happened))
        {
            sender.Profile.MetaData.FirstTimeState.SetFirstTimeEvent(happened);
            Save(sender);
        }
        return new() { { 191, happened }, { 219, XPRewardType.None } };
    }

    void SetMouseSensitivity(Player sender, ParameterTable parameters)
    {
        float sensitivity = parameters.Get<float>(216);
        if (sensitivity is not (> 0 and <= 100))
            throw new Refusal($"No sensitivity: {sensitivity}");
        sender.Profile.MetaData.MS = sensitivity;
        Save(sender);
    }

    void Save(Player player) => Room.Server.Profiles.Save(player.Profile);
}
