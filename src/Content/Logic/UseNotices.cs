/*
 * Builds the card that lists the level, coins, stars, tier and team an object asks for, and
 * registers it among the hints with an action that posts sample values. Requirement assembles the
 * card from rows made by the three line methods. Each row shares its picture and text objects with
 * the component that it carries.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The notification that lists what players need to use an object.</summary>
static class UseNotices
{
    /// <summary>
    /// The keys are plain strings with mixed casing, such as levelAmount and RequiredRank, so the
    /// compiler cannot catch a misspelled one.
    /// </summary>
    internal static void AddTo(NotificationSlots notices) =>
        notices.Hints.Add(Requirement(), show => show.Post(NotificationType.Requirement,
        (NotificationKey.Subject,
            new DataDictionary { ["levelAmount"] = 1, ["gameCoinAmount"] = 250, ["starAmount"] = 3, ["team"] = 0, ["RequiredRank"] = 2 })));

    static Panel Requirement()
    {
        // Kept in a variable because the component's Layout and the card's Children must refer to
        // the same column.
        var lines = new Column("Lines") { Spacing = Look.Small, Align = Align.Left };
        return new("Requirement")
        {
            Look = PanelLook.Card,
            Components =
            {
                new RequirementNotification
                {
                    // The rows go only to this component; nothing here adds them to the column.
                    Type = NotificationType.Requirement, Layout = lines, OnSprite = Assets.Texture("icons/confirm"),
                    OffSprite = Assets.Texture("icons/lock"),
                    LevelPanel = LevelLine(), GamecoinPanel = Line("coin"), StarPanel = Line("star"), GameTierPanel = Line("tier"),
                    TeamPanel = TeamLine(),
                },
                new NotificationMotion(),
            },
            Children = { lines },
        };
    }

    static Row Line(string icon)
    {
        var (mark, text) = (new Picture("Mark") { Size = new(28) }, Notice.Text());
        return new(icon)
        {
            Spacing = Look.Medium, Components = { new NotificationRequirementPanel { Checkmark = mark, TextField = text } },
            Children = { mark, Pieces.Icon(icon, Look.Accent), text },
        };
    }

    static Row LevelLine()
    {
        // The badge replaces the fixed icon used in Line, and the component also gets it as
        // LevelImage.
        var (mark, badge, text) = (new Picture("Mark") { Size = new(28) }, new Picture("Badge") { Size = new(32) }, Notice.Text());
        return new("level")
        {
            Spacing = Look.Medium,
            Components = { new NotificationLevelRequirementPanel { Checkmark = mark, TextField = text, LevelImage = badge } },
            Children = { mark, badge, text },
        };
    }

    static Row TeamLine()
    {
        var (mark, team, text) = (new Picture("Mark") { Size = new(28) }, new Picture("Team") { Size = new(32) }, Notice.Text());
        return new("team")
        {
            Spacing = Look.Medium,
            Components = { new NotificationTeamRequirementPanel { Checkmark = mark, TextField = text, RequirementImage = team } },
            Children = { mark, team, text },
        };
    }
}
