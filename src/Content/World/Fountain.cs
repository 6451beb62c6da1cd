/*
 * Copies Template one unit above itself, then waits 2.2 seconds from that frame, so a late frame
 * causes no catching up.
 */
namespace Pavuro.Content;

/// <summary>Repeats a short effect.</summary>
sealed class Fountain : Component
{
    const float Pause = 2.2f;

    public SceneObject Template = null!;

    float next;

    protected override void Update()
    {
        if (Time.Now < next)
            return;
        next = Time.Now + Pause;
        Template.Copy(Transform.Position + Vector3.UnitY, Quaternion.Identity);
    }
}
