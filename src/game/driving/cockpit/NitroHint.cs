namespace Kestrum;

/// <summary>Beside the bottle's gauge. Whoever has one, has the road for it and has never let any out reads which key does it.</summary>
public sealed class NitroHint : Component, IEveryFrame
{
    const float Fast = 50, FullGas = 0.9f; // km/h

    [Handed] readonly WorldData records = null!;
    [Authored] KeyHint key = null!;

    bool isTold;

    public void EveryFrame(float seconds)
    {
        TutorialData knows = records.gpd.tutorialData;
        if (knows.knowsNitro || Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        knows.knowsNitro = car.nosInUse;
        if (isTold || Stage.Input.Device == InputDevice.Touch || car.speed < Fast || car.throttleInput_P < FullGas || car.OtherAddonsManager?.Nos is not { amount: >= Quorv_Nos.MinAmountToStart }) return;
        isTold = true;
        Quorv_Events.Event_OnQuorvUIInformer(RLM.TranslateInsert("drive_use_nitro", key.Shown));
    }
}
