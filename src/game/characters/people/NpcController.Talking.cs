namespace Kestrum;

public sealed partial class NpcController
{
    const int Gestures = 3;
    const float Earshot = 14, RemarkSeconds = 2.5f;

    int nextGesture, nextRemark;

    /// <summary>The key of what he has said in passing since the last talk.</summary>
    [NotAuthored] public string? LastRemark { get; set; }

    ITalker? Words => field ??= Object.Get<ITalker>();

    /// <summary>Whoever is busy or dances answers in passing.</summary>
    public bool CanTalk => npcState.Flags is { CanTalk: true, FellOnGround: false };

    /// <summary>What he would talk about now. Quests ask anew whenever something has changed, since it also marks him.</summary>
    public void ChooseDialogue() => Words?.Choose();

    /// <summary>The player speaks to him.</summary>
    public void BeginTalk() => Words?.Begin();

    public void DialogueStart()
    {
        ChooseDialogue();
        StandAndTalk();
    }

    /// <summary>Whoever was on his way goes on afterwards.</summary>
    void StandAndTalk()
    {
        if (state.flags.isTalking) return;
        state.flags.isTalking = true;
        ShowInHand(false);
        if (IsOnHisWay && !npcState.Flags.IsInCar) Object.Get<MovementAgent>()?.StopMoving();
    }

    /// <summary>Something small such as a cup, with the movement that belongs to it. He puts it away to talk.</summary>
    public void TakeInHand(SceneObject? thing, string movement = "")
    {
        ShowInHand(false);
        inHand = thing == null ? null : (thing, movement);
        ShowInHand(!state.flags.isTalking);
    }

    void ShowInHand(bool on)
    {
        if (inHand is not var (thing, movement)) return;
        thing.Active = on;
        if (movement != "") Moves.Set(movement, on);
    }

    /// <summary>With hands and lips, until <see cref="DialogueEnd"/>. The line is the key of a text.</summary>
    public void Say(string line)
    {
        StandAndTalk();
        Moves.Set("talk", !HandsFull && !npcState.Flags.IsInCar);
        Moves.Set("gesture", nextGesture++ % Gestures);
        Looks?.Say(RLM.Translate(line));
    }

    /// <summary>Then he does what the words have decided.</summary>
    public void DialogueEnd()
    {
        state.flags.isTalking = false;
        Moves.Set("talk", false);
        ShowInHand(true);
        Looks?.FallSilent();
        if (npcState.Flags.StagedToSitInCar) TrySitIntoStagedCar();
        else if (npcState.Flags.StagedToExitOutOfCar) TryExitCar();
    }

    /// <summary>Says something in passing, and nobody has to stop for it. False when nothing comes to his mind.</summary>
    public bool Remark(EOccasion occasion, float earshot = Earshot)
    {
        if (!config.remarks.TryGetValue(occasion, out List<string>? lines)) return false;
        Remark(lines[nextRemark++ % lines.Count], earshot);
        return true;
    }

    public void Remark(string line, float earshot = Earshot)
    {
        LastRemark = line;
        Looks?.Say(RLM.Translate(line));
        if (world.player != null && Vector3.DistanceSquared(world.player.Transform.Position, Transform.Position) < earshot * earshot)
            Call(RLM.Translate(line));
    }

    /// <summary>Across the room or the street: whoever cannot see him reads who it is and where.</summary>
    public void Call(string words, float seconds = RemarkSeconds, Func<bool>? isStillTrue = null) =>
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{RLM.Translate(ShownName)}: {words}", seconds, 1) { isSpoken = true, from = Side, isStillTrue = isStillTrue });

    ESpeaksFrom Side()
    {
        if (IsDestroyed || Stage.Drawing.Camera is not { } camera) return ESpeaksFrom.Ahead;
        Vector3 seen = camera.Transform.PointToLocal(Transform.Position);
        return MathF.Abs(seen.X) > MathF.Abs(seen.Z) ? seen.X < 0 ? ESpeaksFrom.Left : ESpeaksFrom.Right : seen.Z < 0 ? ESpeaksFrom.Behind : ESpeaksFrom.Ahead;
    }

    /// <summary>The player chooses another name for him. An empty line leaves him the one that stands behind it; his own gives him that back.</summary>
    public void TryRenameByPlayer()
    {
        TextInputUI input = Stage.Content.Template("ui/ask_text").Spawn<TextInputUI>()!;
        input.Object.FindBelow("title")?.Get<Label>()?.Text = RLM.TranslateInsert("name_for", RLM.Translate(nameId));
        input.inputField.Object.FindBelow("hint")?.Get<Label>()?.Text = RLM.Translate(ShownName);
        world.attention?.Take(input, Holds.Everything);
        input.Show(name =>
        {
            world.attention?.GiveBack(input);
            if (name.Trim() != "") world.Data.gpd.SetNpcCustomName(entityUID, name.Trim() == RLM.Translate(nameId) ? "" : name.Trim());
            input.Object.Destroy();
        });
    }
}
