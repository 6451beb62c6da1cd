/*
 * Flashes the shield's material whenever the reported health drops. OnActivated must run before a
 * flash, because it fetches the material and the resting rim value that Show and Rest work with.
 * OnHealthChange starts MakeVisible, and readyToPlayEffect stays false until Rest, so flashes
 * never overlap.
 */
using System.Collections;

namespace Pavuro.Client.Avatars;

/// <summary>The shield around an avatar: a rotating ring, and a sphere that flashes with each hit.</summary>
public sealed class ShieldedModifier : AvatarModifier
{
    /// <summary>In seconds.</summary>
    const float FadeIn = 0.1f, FadeOut = 0.6f;

    Material shieldMat = null!;
    float restingRim, prevHealth;
    bool readyToPlayEffect = true;

    public required MeshRenderer ShieldRenderer { get; set; }

    /// <summary>Values at the maximum of a flash.</summary>
    public float TargetRimVisibility { get; set; }

    public float TargetAlpha { get; set; }

    public required RotatingShieldLine LineRenderer { get; set; }

    public required AudioClip HitSound { get; set; }

    public override void OnHealthChange(float health)
    {
        // A hit during a flash neither restarts nor extends it, but its health is still stored for
        // the next comparison.
        if (health < prevHealth && readyToPlayEffect && Object.IsActive)
            StartRoutine(MakeVisible());
        prevHealth = health;
    }

    /// <summary>Hides the shield with the avatar. It stays unchanged when the avatar dies.</summary>
    public override void OnModeChange(SpawnRoleModeType mode)
    {
        // Hidden is checked first and wins if both flags are set; with neither, the shield stays
        // as it is.
        if (mode.HasFlag(SpawnRoleModeType.Hidden))
            Object.SetActive(false);
        else if (mode.HasFlag(SpawnRoleModeType.Playing))
            Object.SetActive(true);
    }

    protected override void OnActivated()
    {
        shieldMat = ShieldRenderer.Material;
        restingRim = shieldMat.GetFloat("_Rim");
        Object.SetParent(Owner.Body.BodyData.GetPartBone(BodyData.PartIndex.Torso).Object, keepWorldPose: false);
    }

    protected override void OnDisable()
    {
        // Otherwise readyToPlayEffect would stay false after an interrupted flash, and later hits
        // would show nothing.
        base.OnDisable();
        // A running flash ends too.
        if (!readyToPlayEffect)
            Rest();
    }

    /// <summary>
    /// The material is still null if the shield was never activated.
    /// </summary>
    protected override void OnDestroy() => shieldMat.OrNull()?.Destroy();

    IEnumerator MakeVisible()
    {
        readyToPlayEffect = false;
        Get<AudioSource>()?.PlayOnce(HitSound);
        for (float seconds = 0; seconds < FadeIn + FadeOut; seconds += Time.Delta)
        {
            // Rises from 0 to 1 during FadeIn, then falls back during FadeOut: 0.5 at 0.05
            // seconds, and again at 0.4 seconds.
            float strength = seconds < FadeIn ? seconds / FadeIn : 1 - (seconds - FadeIn) / FadeOut;
            Show(Numbers.Lerp(restingRim, TargetRimVisibility, strength), TargetAlpha * strength);
            yield return null;
        }
        // The loop ends without a frame at exactly zero strength, so the resting look is set here.
        Rest();
    }

    void Rest()
    {
        Show(restingRim, 0);
        readyToPlayEffect = true;
    }

    void Show(float rim, float alpha)
    {
        shieldMat.SetFloat("_Rim", rim);
        shieldMat.SetColor("m_Color", shieldMat.GetColor("m_Color").WithAlpha(alpha));
    }
}
