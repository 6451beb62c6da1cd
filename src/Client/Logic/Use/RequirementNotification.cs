/*
 * Builds a checklist of an object's use requirements, one line per setting found, each marked as
 * met or unmet for the local player. Initialize clears the previous lines, resolves the settings
 * from an object id or a dictionary, and copies a template panel for each requirement. The copied
 * panel then fills itself in through INotificationRequirementPanel. The instance registered in
 * SessionState lets TellsOf report which object is being explained, and UseInteractorHandler hides
 * its use icon meanwhile.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Lists what players need to use an object, and marks what they already have.</summary>
public sealed class RequirementNotification : Notification
{
    readonly List<SceneObject> panelsToDestroy = [];
    /// <summary>
    /// Null when the notification was given bare settings; TellsOf is then false for every id.
    /// </summary>
    int? subject;

    // Set by the template. Each panel has an INotificationRequirementPanel.

    public required Sprite OnSprite { get; set; }

    public required Sprite OffSprite { get; set; }

    /// <summary>The parent of the lines.</summary>
    public required SceneObject Layout { get; set; }

    public required SceneObject LevelPanel { get; set; }

    public required SceneObject GamecoinPanel { get; set; }

    public required SceneObject StarPanel { get; set; }

    public required SceneObject TeamPanel { get; set; }

    public required SceneObject GameTierPanel { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.Low;

    /// <summary>Whether the notification is currently shown for this object.</summary>
    public static bool TellsOf(int worldObject) =>
        SessionState.Find<RequirementNotification>().OrNull() is { Object.IsActive: true } shown && shown.subject == worldObject;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        SessionState.Set(this).subject = data[NotificationKey.Subject] as int?;
        // Lines from an earlier call must go first, or they would stay in the layout beside the
        // new ones.
        panelsToDestroy.ForEach(panel => panel.Destroy());
        panelsToDestroy.Clear();
        // The subject is an object in the world, or only its settings.
        var settings = data[NotificationKey.Subject] as DataDictionary
            ?? QBGameControllerBase.WOCM.GetWorldObjectClient(data.Get<int>(NotificationKey.Subject))?.Data
            ?? throw new ParameterException("The object doesn't exist");
        var player = QBGameControllerBase.LocalPlayer;
        if (Find("levelAmount") is { } level)
            Add(LevelPanel, level, player.Level >= level);
        // Without a coin manager the comparison with null is false, so the line shows as unmet.
        if (Find("gameCoinAmount") is { } coins)
            Add(GamecoinPanel, coins, QBGameControllerBase.Game.GameCoinManager?.GameCoinAmount >= coins);
        if (Find("starAmount") is { } stars)
            Add(StarPanel, stars, StarRequirement.Stars >= stars);
        // The cast matters: the value is boxed as QBTeam, and the team panel's type test would
        // reject a boxed int. With exactly one team the line is unmet even for a member.
        if (Find("team") is { } team)
            Add(TeamPanel, (QBTeam)team, player.Team == (QBTeam)team && QBGameControllerBase.Game.TeamManager.TeamCount != 1);
        // Only an owned tier counts here; a player who merely previews it sees the line as unmet.
        if (Find("RequiredRank") is { } rank)
            Add(GameTierPanel, rank, GamePassesManager.GamePassesActive && GamePassesManager.PlayerPlanetData is { } progress
                && (int)progress.GamePassTier >= rank);

        // A missing key or a value that isn't an int gives null, and the requirement gets no line.
        int? Find(string key) => settings.GetValueOrDefault(key) as int?;
    }

    void Add(SceneObject template, object value, bool isMet)
    {
        var panel = template.Copy(Layout);
        panelsToDestroy.Add(panel);
        panel.Get<INotificationRequirementPanel>()!.OnToggleEnabled(value, isMet ? OnSprite : OffSprite, isMet);
    }
}

/// <summary>A line of a <see cref="RequirementNotification"/>.</summary>
public interface INotificationRequirementPanel
{
    void OnToggleEnabled(object value, Sprite? checkMark, bool enabled);
}

public class NotificationRequirementPanel : Component, INotificationRequirementPanel
{
    public required Image Checkmark { get; set; }

    public required Text TextField { get; set; }

    public virtual void OnToggleEnabled(object value, Sprite? checkMark, bool enabled)
    {
        (Checkmark.Sprite, TextField.Value) = (checkMark, $"{value}");
        Styles.SetStyle(Checkmark, enabled ? ColorStyle.PositiveGreen : ColorStyle.NegativeRed);
    }
}

/// <summary>Shows the badge of the required level.</summary>
public sealed class NotificationLevelRequirementPanel : NotificationRequirementPanel
{
    readonly BadgeOfLevel badge;

    /// <summary>
    /// Created in the constructor because a field initializer can't refer to the instance method
    /// Show.
    /// </summary>
    public NotificationLevelRequirementPanel() => badge = new(Show);

    public required Image LevelImage { get; set; }

    public override void OnToggleEnabled(object value, Sprite? checkMark, bool enabled)
    {
        base.OnToggleEnabled(value, checkMark, enabled);
        // Unboxing needs an actual int, which Initialize passes for levels; another boxed type
        // would throw.
        badge.Set((int)value);
    }

    protected override void OnDestroy() => badge.Dispose();

    void Show(Texture texture) => LevelImage.Sprite = texture;
}

/// <summary>Shows the name of the required team.</summary>
public sealed class NotificationTeamRequirementPanel : NotificationRequirementPanel
{
    public required Image RequirementImage { get; set; }

    public override void OnToggleEnabled(object value, Sprite? checkMark, bool enabled)
    {
        base.OnToggleEnabled(value, checkMark, enabled);
        // Without a team value or a non-empty team name, the text set by the base call remains and
        // the image is left untouched.
        if (value is not QBTeam team || QBGameControllerBase.Game.TeamManager.GetTeamName(team) is not { Length: > 0 } name)
            return;
        TextField.Value = name;
        Styles.TeamToSprite(RequirementImage, team);
        Styles.SetStyle(RequirementImage, team);
    }
}
