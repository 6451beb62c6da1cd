/*
 * Plays a sequence of two scale animations twice and checks the order of its events and the final
 * size of its target.
 */
using System.Numerics;
using Pavuro.Client.Tests.UI;
using Pavuro.Engine;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public sealed class AnimationSequenceTest : ScreenFixture
{
    [Fact]
    public void AnimationSequence_Played_RunsAnimationsInOrder()
    {
        var thing = new SceneObject("Thing");
        var told = new List<string>();
        var (first, second) = (new ScaleAnimation { AnimationCurve = Curve.Linear((0, 1), (0.1f, 3)) },
            new ScaleAnimation { AnimationCurve = Curve.Linear((0, 1), (0.2f, 2)) });
        // The sequence is built as a template and copied, so the test reads Target from the copy
        // and not from thing.
        var live = new SceneObject("Sequence") { Components = { first, second,
            new AnimationSequence { Target = thing, Animations = [first, second] } }, Children = { thing } }.Copy();
        var sequence = live.Get<AnimationSequence>()!;
        sequence.OnIntermediateAnimationStopped += _ => told.Add("next");
        sequence.OnAnimationStopped += _ => told.Add("over");
        for (int i = 0; i < 2; i++)
        {
            sequence.Play(0);
            Pass(20);
        }
        // "next" comes once in each run, between the two animations, and "over" after the last.
        Assert.Equal(["next", "over", "next", "over"], told);
        // The second curve ends at 2, the first at 3.
        Assert.Equal(new Vector3(2), sequence.Target!.Transform.LocalScale);
        Assert.Empty(TakeErrors());
    }
}
