using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>A panel that opens, lists the members who give everybody an XP boost one after another, and closes.</summary>
public abstract class MemberNotification : Notification
{
    /// <summary>In seconds.</summary>
    const float Waits = 1, Opens = 1.5f, NamesOne = 2, Closes = 0.5f, TextComesAfter = 0.208334f;

    Vector2 size;
    float seconds;
    int named;

    // Set by a shared function of the templates.

    public Text BoostAmountText { get; set; } = null!;

    /// <summary>They alternate.</summary>
    public Text[] UserNameTexts { get; set; } = [];

    public Rect Background { get; set; } = null!;

    public CanvasGroup BackgroundGroup { get; set; } = null!;

    public SceneObject Content { get; set; } = null!;

    public Curve UpdateBoostTextEffectCurve { get; set; } = Curve.Smooth((0, 0), (0.15f, 1.3f), (0.3f, 0.95f), (0.4f, 1));

    // By the seconds since it started to close. Opening uses them in reverse.

    public Curve FadeOutCurve { get; set; } = Curve.Linear((0, 1), (0.35f, 1), (0.5f, 0));

    public Curve CloseShrinkXEffectCurve { get; set; } = Curve.Smooth((0, 1), (0.25f, 1), (0.5f, 0.1f));

    public Curve CloseShrinkYEffectCurve { get; set; } = Curve.Smooth((0, 1), (0.3f, 0.12f), (0.5f, 0.08f));

    // Horizontal positions, by the seconds since the next name appeared.

    public Curve SlideUserNameOutCurve { get; set; } = Curve.Smooth((0, 0), (0.3f, -500));

    public Curve SlideUserNameInCurve { get; set; } = Curve.Smooth((0, 500), (0.3f, 0));

    public sealed override NotificationLifetime Lifetime => NotificationLifetime.High;

    protected IReadOnlyList<QBPlayer> Members { get; private set; } = [];

    /// <summary>The number of additional members that are shown before it closes.</summary>
    protected abstract int Pauses { get; }

    float Closing => Waits + Opens + Pauses * NamesOne;

    protected override void OnCreate() => size = Background.Size;

    protected void Show(IReadOnlyList<QBPlayer> members)
    {
        (Members, seconds, named) = (members, 0, 0);
        if (members.Count > 0)
            Name(0);
        else
            Close();
        Draw();
    }

    protected override void Update()
    {
        seconds += Time.Delta;
        if (named + 1 < Members.Count && seconds > Waits + Opens + named * NamesOne)
            Name(named + 1);
        Draw();
        // It has its own timing, so the default lifetime is kept from expiring.
        if (Members.Count > 0 && seconds < Closing + Closes)
            StayOn();
        else
            Close();
        base.Update();
    }

    /// <summary>Shows the total boost of this member and the previous ones.</summary>
    protected abstract void ShowAmount(int member);

    void Name(int member)
    {
        named = member;
        UserNameTexts[member % UserNameTexts.Length].Value = Members[member].Name;
        ShowAmount(member);
    }

    void Draw()
    {
        float opened = seconds - Waits, closed = seconds - Closing,
            since = named == 0 ? opened - TextComesAfter : seconds - Waits - Opens - (named - 1) * NamesOne;
        Content.SetActive(opened > 0);
        float text = UpdateBoostTextEffectCurve.Evaluate(since), shut = closed > 0 ? closed : Closes - opened;
        BoostAmountText.Transform.LocalScale = new(text, text, 1);
        BackgroundGroup.Alpha = opened > 0 ? FadeOutCurve.Evaluate(shut) : 0;
        Background.Size = size * new Vector2(CloseShrinkXEffectCurve.Evaluate(shut), CloseShrinkYEffectCurve.Evaluate(shut));
        for (int i = 0; i < UserNameTexts.Length; i++)
        {
            bool isNamed = named % UserNameTexts.Length == i;
            UserNameTexts[i].Object.SetActive(isNamed || named > 0);
            UserNameTexts[i].Rect.AnchoredPosition =
                new(named == 0 ? 0 : (isNamed ? SlideUserNameInCurve : SlideUserNameOutCurve).Evaluate(since),
                    UserNameTexts[i].Rect.AnchoredPosition.Y);
        }
    }
}

/// <summary>A member has joined.</summary>
public sealed class SubscriberJoinedNotification : MemberNotification
{
    protected override int Pauses => 1;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Show([FindPlayer(data, NotificationKey.Actor)]);
    }

    // The template contains the text.
    protected override void ShowAmount(int member)
    {
    }
}

/// <summary>Lists all members in the game, and how the player's boost grows with each of them.</summary>
public sealed class XPBoostNotification : MemberNotification
{
    protected override int Pauses => Members.Count - 1;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Show([.. XPBoostTracker.Boosters]);
    }

    protected override void ShowAmount(int member) => BoostAmountText.Value = $"+{XPBoostTracker.BoostOf(member + 1)}%  XP";
}
