using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Lets administrators kick players, or ban them temporarily or permanently.</summary>
public sealed class AdminToolController : Component
{
    /// <summary>Common reasons, with the usual duration.</summary>
    static readonly (string Name, string Reason, int Duration, int Unit)[] usualBans =
    [
        (TM.N_("Cheating"), TM.N_("You are banned for cheating."), 7, 1),
        (TM.N_("Abusive chat"), TM.N_("You are banned for inappropriate language."), 24, 0),
        (TM.N_("Sexual behavior"), TM.N_("You are banned for sexual behaviour."), 2, 2),
        (TM.N_("Admin impersonation"), TM.N_("You are banned for pretending to be an admin."), 2, 2),
    ];

    /// <summary>Hours per unit; null for permanent bans.</summary>
    static readonly (string Name, int? Hours)[] units =
        [(TM.N_("Hours"), 1), (TM.N_("Days"), 24), (TM.N_("Weeks"), 168), (TM.N_("Expel"), null)];

    QBPlayer? target;

    public required Text PlayerName { get; set; }

    public required Dropdown PresetBansDropdown { get; set; }

    public required Dropdown BanDurationMultiplier { get; set; }

    public required InputField Duration { get; set; }

    public required InputField Reason { get; set; }

    /// <summary>Elements for bans. Guests have no account, so they can only be kicked.</summary>
    public SceneObject[] BanTools { get; set; } = [];

    /// <summary>Only shown in build mode.</summary>
    public required SceneObject OwnerKickButton { get; set; }

    /// <summary>Predefined reasons are sent as keys, so that players read them in their own language.</summary>
    string ReasonKey => Array.Find(usualBans, ban => TM._(ban.Reason) == Reason.Value).Reason ?? Reason.Value;

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    public void Initialize(QBPlayer player)
    {
        (target, PlayerName.Value) = (player, player.Name);
        PresetBansDropdown.Options = [.. usualBans.Select(static ban => TM._(ban.Name))];
        BanDurationMultiplier.Options = [.. units.Select(static unit => TM._(unit.Name))];
        PresetBansDropdown.Changed += OnDefaultBanDropdownChanged;
        OwnerKickButton.SetActive(QBGameControllerBase.GameMode == QBGameMode.Edit);
        foreach (var tool in BanTools)
            tool.SetActive(!player.IsTourist);
        // Input fields only show the start of their text correctly after the layout.
        Interface.Rebuild();
        if (!player.IsTourist)
            PresetBansDropdown.Value = 0;
    }

    public void OnBanClicked()
    {
        if (units[BanDurationMultiplier.Value].Hours is not { } hours)
        {
            Requests.Expel(target!.ProfileID, ReasonKey);
        }
        else if (Reason.Value.Length > 0 && int.TryParse(Duration.Value, out int duration) && duration > 0
            && duration <= int.MaxValue / hours)
        {
            Requests.Ban(duration * hours, target!.ProfileID, ReasonKey);
        }
        else
        {
            FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(TM._("Specify reason and duration correctly."), TM._("Error: "));
            return;
        }
        Close();
    }

    public void OnKickClicked()
    {
        // The predefined reasons mention a ban, so a kick uses their short names.
        var (name, reason, _, _) = Array.Find(usualBans, ban => ban.Reason == ReasonKey);
        Requests.Kick(target!, reason is null ? ReasonKey : name);
        Close();
    }

    public void OnRevokeEditRightsClicked()
    {
        Requests.RevokeEditRights(target!.ProfileID);
        Close();
    }

    void OnDefaultBanDropdownChanged(int option)
    {
        var (_, reason, duration, unit) = usualBans[option];
        (Reason.Value, Duration.Value, BanDurationMultiplier.Value) = (TM._(reason), $"{duration}", unit);
    }

    void Close() => FindAbove<IUIStack>()?.Close(Object);
}
