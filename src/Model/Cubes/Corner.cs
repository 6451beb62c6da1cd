namespace Pavuro.Model;

/// <summary>The corners of a cube: left is -x, bottom -y, front -z.</summary>
public enum Corner
{
    TopLeftFront,
    TopRightFront,
    TopRightBack,
    TopLeftBack,
    BottomLeftBack,
    BottomRightBack,
    BottomRightFront,
    BottomLeftFront,
}
