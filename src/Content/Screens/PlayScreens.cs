/*
 * Builds the health and oxygen meters for the lower left corner. Bar makes each row together with
 * the picture that serves as its horizontal fill, and VitalSigns stacks the rows and hands all
 * four objects to the VitalSigns component, which gets its references nowhere else.
 */
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>What is seen over the world during play.</summary>
static class PlayScreens
{
    internal static SceneObject VitalSigns()
    {
        var (health, healthBar) = Bar("health", Look.Warning);
        var (breath, breathBar) = Bar("oxygen", "#5BC8F5");
        return new Column("VitalSigns")
        {
            Anchor = Anchor.BottomLeft, Position = new(Look.Huge, Look.Huge), Spacing = Look.Small,
            Components = { new VitalSigns { Health = health, HealthBar = healthBar, Breath = breath, BreathBar = breathBar } },
            Children = { breath, health },
        };
    }

    static (SceneObject Row, Image Bar) Bar(string icon, Color color)
    {
        var bar = new Picture("Left") { Anchor = Anchor.Fill, Margins = 4, Color = color, Radius = 8, KeepAspect = false, Fill = FillKind.Horizontal };
        var row = new Row(icon)
        {
            Spacing = Look.Medium,
            Children =
            {
                new Picture("Icon") { Sprite = Assets.Texture("icons/" + icon), Size = new(36) },
                new Picture("Way") { Size = new(300, 24), Color = Look.Panel, Radius = 12, KeepAspect = false, Children = { bar } },
            },
        };
        // Both rows start inactive, and this class never activates them. The component gets the
        // rows as well as the bars, so it can show them.
        row.SetActive(false);
        return (row, bar);
    }
}
