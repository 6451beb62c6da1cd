/*
 * Handles a player's requests to change first-time events and mouse sensitivity by altering the
 * metadata in his profile and saving the profile at once. When someone joins, SendLists sends him
 * that metadata as JSON, followed by a friends list.
 */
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
            var state = sender.Profile.MetaData.FirstTimeState;
            state.OverrideFirstTimeEvent(parameters.Get<FirstTimeEvent>(Param.Id), parameters.Get<bool>(Param.Flag));
            Save(sender);
        });
        operations.On(QBOperationCodes.SetMouseSensitivity, Right.Present, SetMouseSensitivity);
    }

    public override void SendLists(Player joiner)
    {
        joiner.Send(QBEventCodes.GetProfileMetaData, new()
        {
            { Param.Flag, true }, { Param.MetaData, JsonText.Of(joiner.Profile.MetaData) },
            { Param.Payload, "{}" }, { Param.RewardsGold, false },
        });
        // The friends list sent here has no entries.
        joiner.Send(QBEventCodes.RequestFriends, new() { { Param.Friends, new OrderedDictionary<int, object>() } });
    }

    ParameterTable? SetFirstTimeEvent(Player sender, ParameterTable parameters)
    {
        var happened = parameters.Get<FirstTimeEvent>(Param.Id);
        // A negative or undefined value isn't recorded or saved, yet the client still gets its
        // answer with the same id.
        if (happened >= 0 && Enum.IsDefined(happened))
        {
            sender.Profile.MetaData.FirstTimeState.SetFirstTimeEvent(happened);
            Save(sender);
        }
        return new() { { Param.Id, happened }, { Param.XpRewardType, XPRewardType.None } };
    }

    void SetMouseSensitivity(Player sender, ParameterTable parameters)
    {
        float sensitivity = parameters.Get<float>(Param.MouseSensitivity);
        // Zero is refused and 100 accepted. NaN matches no range, so it is refused too and never
        // reaches the profile.
        if (sensitivity is not (> 0 and <= 100))
            throw new Refusal($"No sensitivity: {sensitivity}");
        sender.Profile.MetaData.MS = sensitivity;
        Save(sender);
    }

    /// <summary>
    /// Handlers call this after changing the metadata; without it the change would stay in the
    /// profile in memory.
    /// </summary>
    void Save(Player player) => Room.Server.Profiles.Save(player.Profile);
}
