namespace Pavuro.Model;

/// <summary>What a reward is given for.</summary>
public enum RewardReason : byte
{
    Time = 1,
}
