using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Lists the boosts that this game offers. Hidden if there are none.</summary>
public sealed class BoostMenuController : Component
{
    /// <summary>Has a <see cref="BoostMenuItem"/>.</summary>
    public required SceneObject ItemTemplate { get; set; }

    public required SceneObject Content { get; set; }

    /// <summary>The boosts that the owner offers and that have an effect in this game, the most popular first.</summary>
    public static IEnumerable<Boost> Offered
    {
        get
        {
            var offered = QBGameOptionDataObject.Present?.GameBoosterSettingsManager.ActiveSettingsList ?? [];
            return Sort(QBGameControllerBase.LocalPlayer.BoostController.GetAllBoosts()
                .Where(boost => boost.AllowedForGame && offered.Exists(setting => setting.Key == boost.BoostKey)));
        }
    }

    public static IEnumerable<Boost> Sort(IEnumerable<Boost> boosts)
    {
        var order = BoostController.BoostPriorityList.ToArray();
        return boosts.OrderBy(boost => Array.IndexOf(order, boost.Type));
    }

    public void Fill(IEnumerable<Boost> boosts)
    {
        bool isFilled = false;
        foreach (var boost in boosts)
        {
            ItemTemplate.Copy(Content).Get<BoostMenuItem>()!.Initialize(boost);
            isFilled = true;
        }
        Object.SetActive(isFilled);
    }

    protected override void OnCreate() => Fill(Offered);
}

/// <summary>Opens the boosts, if there are any.</summary>
public sealed class BoostMenuButton : Component, IConditionalButton
{
    /// <summary>In seconds. Limits how often the offered boosts are checked, because the property is read every frame.</summary>
    const float Interval = 0.5f;

    float lookedAt = float.NegativeInfinity;

    public bool IsAvailable
    {
        get
        {
            if (Time.Now < lookedAt + Interval)
                return field;
            lookedAt = Time.Now;
            return field = BoostMenuController.Offered.Any();
        }
    }
}

/// <summary>Shows the player's number of active boosts on the button that opens them.</summary>
public sealed class BoostNotificationDisplay : Component
{
    int shown = -1;

    public required SceneObject Mark { get; set; }

    public required Text Count { get; set; }

    protected override void Update()
    {
        int count = QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts().Count;
        if (count == shown)
            return;
        shown = count;
        Mark.SetActive(count > 0);
        Count.Value = $"{count}";
    }
}

/// <summary>A separate window that lists the boosts.</summary>
public sealed class BoostWindow : PopElement;
