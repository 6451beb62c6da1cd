/*
 * Takes one avatar through fire, death and revival, and reads its health after each step.
 */
using Pavuro.Client.Avatar;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Avatar;

public class AvatarInteractableTest
{
    [Fact]
    public void Fire_burns_until_death_and_a_new_life_is_safe_for_a_moment()
    {
        var body = SceneObject.Create("Body");
        var interactable = body.Add(new AvatarInteractable { LooksForParent = false });
        interactable.AddModifier(AvatarModifierPackageType.Fire, -1);
        // Two seconds outlast the fire, which costs about 10 of 100 in all.
        Pass(2);
        // It goes out after a second.
        Assert.Equal(90, interactable.Health, 0.5f);

        float hurt = 0;
        interactable.OnDamageTaken += (amount, _, _) => hurt += amount;
        interactable.TakeDamage(200, null, PlayerKilledByType.Impact);
        // The event reports the full 200 although only about 90 were left, and health stops at 0.
        Assert.Equal((0, 200), (interactable.Health, hurt));

        interactable.Revive();
        // Right after Revive, damage has no effect; five seconds later, 30 leaves 70.
        interactable.TakeDamage(200, null, PlayerKilledByType.Impact);
        Assert.Equal(AvatarInteractable.MaxHealth, interactable.Health);
        Pass(5);
        interactable.TakeDamage(30, null, PlayerKilledByType.Impact);
        Assert.Equal(70, interactable.Health);
        body.Destroy();
        Loop.Frame(0);
    }

    static void Pass(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += 0.02f)
            Loop.Frame(0.02f);
    }
}
