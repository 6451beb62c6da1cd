using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What the account keeps between sessions, as the client needs it at the start.</summary>
sealed class AccountArea(Room room) : Area(room)
{
    public override void SendLists(Player joiner)
    {
        var profile = joiner.Profile;
        joiner.Send(QBEventCodes.GetProfileMetaData, new()
        {
            { 208, true },
            {
                207, JsonText.Of(new
                {
                    FirstTimeState = new { ByteArray = profile.FirstTimeEvents },
                    ProfileHighlightState = new { slotSeenIdMap = profile.SeenHighlights },
                    MS = profile.MouseSensitivity,
                    TestData = new Dictionary<string, string>(),
                })
            },
            { 245, "{}" },
            { 196, false },
        });
        joiner.Send(QBEventCodes.RequestFriends, new() { { 51, new OrderedDictionary<int, object>() } });
    }

    public override void Register(OperationTable operations) =>
        operations.On(QBOperationCodes.SetMouseSensitivity, Right.Present, (sender, parameters) =>
        {
            float sensitivity = parameters.Get<float>(216);
            if (sensitivity is not (> 0 and <= 100))
                throw new Refusal($"No sensitivity: {sensitivity}");
            sender.Profile.MouseSensitivity = sensitivity;
            Room.Server.Profiles.Save(sender.Profile);
        });
}
