using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>The boosts that players can have in this game, side by side. Where there are none, nothing is seen of it.</summary>
public sealed class BoostMenuController : Component
{
    /// <summary>With a <see cref="BoostMenuItem"/>.</summary>
    public required SceneObject ItemTemplate { get; set; }

    public required SceneObject Content { get; set; }

    /// <summary>What the owner offers and the game has a use for, the most wanted first.</summary>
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

/// <summary>Leads to the boosts, where there are any.</summary>
public sealed class BoostMenuButton : Component, IOffered
{
    /// <summary>Seconds: asked in every frame, it looks now and then.</summary>
    const float Interval = 0.5f;

    float lookedAt = float.NegativeInfinity;

    public bool IsOffered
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

/// <summary>Says on the way to the boosts how many the player has.</summary>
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

/// <summary>The boosts in a window of their own.</summary>
public sealed class BoostWindow : PopElement;
